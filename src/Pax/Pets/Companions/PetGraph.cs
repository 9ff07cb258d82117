using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Goes with whoever it belongs to, and waits where it is put down.</summary>
public sealed class PetGraph : PaxPeopleGraph
{
    public PetGraph()
    {
        State("Begin", new PetHasOwner()).On(PeopleEvents.YES, "Follow").On(PeopleEvents.NO, "Idle");
        State("Follow", new PetFollowTarget());
        State("Wait");
        State("Idle");
        FromAny(PeopleEvents.FORCE_FOLLOW_TARGET, "Follow");
        FromAny(PeopleEvents.FORCE_WAIT_TREATMENT, "Wait");
    }
}

public sealed class PetHasOwner : PaxPeopleFsmBaseAction
{
    protected override void OnEnter() => Tell(((PetController)Person).Owner is not null ? PeopleEvents.YES : PeopleEvents.NO);
}

/// <summary>At heel, or in somebody's arms. Whoever is left too far behind is there at once.</summary>
public sealed class PetFollowTarget : PaxPeopleFsmBaseAction
{
    private const float FarSquared = 5, Slows = 0.1f;

    private PetController Pet => (PetController)Person;

    protected override void OnEnter() => OnTick(0);

    protected override void OnExit() => Pet.SetIsHeld(false);

    protected override void OnTick(float seconds)
    {
        Pet.SetIsHeld(Pet.HasToBeCarried);
        if (Pet.Anchor is not { } anchor || Pet.View is not { } view) return;
        var way = anchor.Position - view.Position;
        if (Pet.HasToBeCarried || way.LengthSquared() > FarSquared)
        {
            view.Position = anchor.Position;
            view.Rotation = anchor.Rotation;
        }
        else Step(view, anchor, way, seconds);
    }

    /// <summary>Out of a basket, or somebody's arms, it is on the floor in a moment.</summary>
    private static void Step(PaxPeopleView view, SceneObject anchor, Vector3 way, float seconds)
    {
        var most = view.Speed * seconds;
        view.Position += new Vector3(0, Math.Clamp(way.Y, -most, most), 0);
        way.Y = 0;
        var distance = way.Length();
        if (distance < 0.00001f) return;
        var speed = view.Speed * Math.Min(1, distance / Slows);
        view.Position += way / distance * Math.Min(distance, speed * seconds);
        if (speed > 0.001f) view.Rotation = anchor.Rotation;
    }
}
