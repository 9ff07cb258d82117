using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>State machine of a client's animal. It follows its target, and waits where its owner or a lawyer has put it down.</summary>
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

/// <summary>
/// Moves the animal to its <see cref="PetController.Anchor"/> in every frame. The animal walks, or teleports if it is carried or too far away.
/// </summary>
public sealed class PetFollowTarget : PaxPeopleFsmBaseAction
{
    /// <summary>Square of the distance in metres beyond which the animal teleports rather than walk.</summary>
    private const float TeleportDistanceSquared = 5;

    /// <summary>Distance from its anchor, in metres, at which the animal begins to slow down.</summary>
    private const float SlowDownDistance = 0.1f;

    private PetController Pet => (PetController)Person;

    protected override void OnEnter() => OnTick(0);

    protected override void OnExit() => Pet.SetIsHeld(false);

    protected override void OnTick(float seconds)
    {
        Pet.SetIsHeld(Pet.HasToBeCarried);
        if (Pet.Anchor is not { } anchor || Pet.View is not { } view) return;
        var toAnchor = anchor.Position - view.Position;
        if (Pet.HasToBeCarried || toAnchor.LengthSquared() > TeleportDistanceSquared)
        {
            view.Position = anchor.Position;
            view.Rotation = anchor.Rotation;
        }
        else StepTowardsAnchor(view, anchor, toAnchor, seconds);
    }

    /// <summary>
    /// Moves the animal one step towards its anchor. It sinks at full speed while it walks, so that it is soon on the floor after a person has
    /// held it.
    /// </summary>
    private static void StepTowardsAnchor(PaxPeopleView view, SceneObject anchor, Vector3 toAnchor, float seconds)
    {
        var maxStep = view.Speed * seconds;
        view.Position += new Vector3(0, Math.Clamp(toAnchor.Y, -maxStep, maxStep), 0);
        toAnchor.Y = 0;
        var distance = toAnchor.Length();
        if (distance < 0.00001f) return;
        var speed = view.Speed * Math.Min(1, distance / SlowDownDistance);
        view.Position += toAnchor / distance * Math.Min(distance, speed * seconds);
        if (speed > 0.001f) view.Rotation = anchor.Rotation;
    }
}
