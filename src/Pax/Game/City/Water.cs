using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Animals swim in it.</summary>
public sealed class Water(float width) : Component, ITouched
{
    public void OnTouchBegins(Collider other) => SetSwims(other, true);
    public void OnTouchEnds(Collider other) => SetSwims(other, false);

    protected override void OnCreated() => Object.Add(new Collider { IsVolume = true, Size = new Vector3(width, 1, width) });

    private static void SetSwims(Collider other, bool isSwimming)
    {
        if (other.Object.Get<PaxPeopleView>() is { PeopleType: ePaxPeopleType.PET } pet) pet.Animator?.Set(PeopleClips.WalkType, isSwimming);
    }
}
