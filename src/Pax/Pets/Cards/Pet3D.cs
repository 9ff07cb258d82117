using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Picture of a moving animal that the player can turn by dragging. An animal that isn't unlocked yet is shown as a closed box.</summary>
public sealed class Pet3D : Component
{
    private const float Margin = 10;
    private const float RustleSeconds = 0.75f, OpenSeconds = 0.25f, FallSeconds = 0.3f, GrowSeconds = 0.35f;

    private AnimalDisplayerView _displayer = null!;
    private AnimalDisplayerView? _box;

    [Inject] private readonly PetsUIAdapter _pets = null!;
    [Inject] private readonly PetsCollectionUIAdapter _collection = null!;

    /// <summary>Size of what the camera shows, relative to the animal: at 1 the animal fills the picture, at 2 half of it.</summary>
    public float CameraSize { get; set; } = 1;

    public static Pet3D Make(Layout ui, float height, Color ground)
    {
        var background = ui.Picture("plain", 0, height);
        background.Color = ground;
        background.Rounding = 0.04f;
        background.CatchesPointer = true;
        return background.High(height).Object.Add<Pet3D>();
    }

    public void SetPetToDisplay(string petId, string animation = "idle")
    {
        World.Tweens.Kill(this);
        _displayer.Object.ActiveSelf = true;
        _displayer.Object.LocalScale = Vector3.One;
        _box?.Object.ActiveSelf = false;
        var isKnown = _pets.IsPetDiscovered(petId);
        var shownId = isKnown ? petId : PetsCollectionUIAdapter.LOCKED;
        _displayer.SetAnimal(shownId);
        _displayer.SetCameraSize(CameraSize);
        _displayer.SetRuntimeAnimator(_collection.GetPetRuntimeAnimator(shownId));
        _displayer.PlayAnimation(isKnown ? animation : "idle");
    }

    /// <summary>Shows how the animal comes out of its box: the box rustles, opens and falls away.</summary>
    /// <param name="whenSeen">Called when the animal appears.</param>
    public void Unpack(string petId, string animation, Action whenSeen)
    {
        SetPetToDisplay(petId, animation);
        var pet = _displayer.Object;
        var box = _box ??= AddDisplayer("Box");
        pet.ActiveSelf = false;
        box.Object.ActiveSelf = true;
        box.Object.Area!.AnchoredPosition = Vector2.Zero;
        box.SetAnimal(PetsCollectionUIAdapter.LOCKED);
        box.PlayAnimation("rustle");
        World.Tweens.Sequence(this)
            .Interval(RustleSeconds).Append(() => box.PassTo("open"))
            .Interval(OpenSeconds).Append(() =>
            {
                pet.ActiveSelf = true;
                World.Tweens.FromTo(this, 0.4f, size => pet.LocalScale = new Vector3(size), 1, GrowSeconds).Ease(Ease.BackOut);
                whenSeen();
            })
            .Append(World.Tweens.FromTo(this, 0, y => box.Object.Area!.AnchoredPosition = new Vector2(0, y),
                -Object.Area!.Rect.Height, FallSeconds).Ease(Ease.CubicIn))
            .Append(() => box.Object.ActiveSelf = false);
    }

    protected override void OnCreated()
    {
        new Layout(Object).Paws(Color.White.Fade(0.3f));
        Object.Area!.Clips = true;
        _displayer = AddDisplayer("Pet");
    }

    private AnimalDisplayerView AddDisplayer(string name) =>
        Object.AddChild(name).Add<Area>().Fill(Margin, Margin, Margin).Object.Add<AnimalDisplayerView>();
}
