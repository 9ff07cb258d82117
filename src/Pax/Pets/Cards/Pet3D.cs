using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>An animal that the player can turn, on a ground of paws. One not met yet stays in its box.</summary>
public sealed class Pet3D : Component
{
    private const float Room = 10;

    private AnimalDisplayerView _displayer = null!;

    [Inject] private readonly PetsUIAdapter _pets = null!;
    [Inject] private readonly PetsCollectionUIAdapter _collection = null!;

    /// <summary>The larger, the smaller the animal.</summary>
    public float CameraSize { get; set; } = 1;

    public static Pet3D Make(Layout ui, float height, Color ground)
    {
        var back = ui.Picture("plain", 0, height);
        (back.Color, back.Rounding, back.CatchesPointer) = (ground, 0.04f, true);
        return back.High(height).Object.Add<Pet3D>();
    }

    public void SetPetToDisplay(string petId, string animation = "idle")
    {
        var isKnown = _pets.IsPetDiscovered(petId);
        var shown = isKnown ? petId : PetsCollectionUIAdapter.LOCKED;
        _displayer.SetAnimal(shown);
        _displayer.SetCameraSize(CameraSize);
        _displayer.SetRuntimeAnimator(_collection.GetPetRuntimeAnimator(shown));
        _displayer.PlayAnimation(isKnown ? animation : "idle");
    }

    protected override void OnCreated()
    {
        new Layout(Object).Paws(Color.White.Fade(0.3f));
        Object.Area!.Clips = true;
        _displayer = Object.AddChild("Pet").Add<Area>().Fill(Room, Room, Room, Room).Object.Add<AnimalDisplayerView>();
    }
}
