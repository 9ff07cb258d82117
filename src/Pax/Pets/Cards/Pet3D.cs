using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>An animal that the player can turn, on a ground of paws. One not met yet stays in its box.</summary>
public sealed class Pet3D : Component
{
    private const float Room = 10, RustleSeconds = 0.75f, OpenSeconds = 0.25f, FallSeconds = 0.3f, GrowSeconds = 0.35f;

    private AnimalDisplayerView _displayer = null!;
    private AnimalDisplayerView? _box;

    [Inject] private readonly PetsUIAdapter _pets = null!;
    [Inject] private readonly PetsCollectionUIAdapter _collection = null!;

    /// <summary>The larger, the smaller the animal.</summary>
    public float CameraSize { get; set; } = 1;

    public static Pet3D Make(Layout ui, float height, Color ground)
    {
        var back = ui.Picture("plain", 0, height);
        back.Color = ground;
        back.Rounding = 0.04f;
        back.CatchesPointer = true;
        return back.High(height).Object.Add<Pet3D>();
    }

    public void SetPetToDisplay(string petId, string animation = "idle")
    {
        World.Tweens.Kill(this);
        _displayer.Object.ActiveSelf = true;
        _displayer.Object.LocalScale = Vector3.One;
        _box?.Object.ActiveSelf = false;
        var isKnown = _pets.IsPetDiscovered(petId);
        var shown = isKnown ? petId : PetsCollectionUIAdapter.LOCKED;
        _displayer.SetAnimal(shown);
        _displayer.SetCameraSize(CameraSize);
        _displayer.SetRuntimeAnimator(_collection.GetPetRuntimeAnimator(shown));
        _displayer.PlayAnimation(isKnown ? animation : "idle");
    }

    /// <summary>The box that hid it rustles, opens and falls away.</summary>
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
        Object.AddChild(name).Add<Area>().Fill(Room, Room, Room).Object.Add<AnimalDisplayerView>();
}
