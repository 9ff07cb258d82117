using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>A square of water, given by its width in metres. Clients' pets swim while they are in it.</summary>
public sealed class Water(float width) : Component, ITouched
{
    public void OnTouchBegins(Collider other) => SetSwimming(other, true);
    public void OnTouchEnds(Collider other) => SetSwimming(other, false);

    protected override void OnCreated() => Object.Add(new Collider { IsVolume = true, Size = new Vector3(width, 1, width) });

    private static void SetSwimming(Collider other, bool isSwimming)
    {
        if (other.Object.Get<PaxPeopleView>() is { PeopleType: ePaxPeopleType.PET } pet) pet.Animator?.Set(PeopleClips.WalkType, isSwimming);
    }
}
