using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.Pax.People;

/// <summary>Plays something on the person; the graph may wait for its end.</summary>
public abstract class PeoplePlayAnimationBase : PaxPeopleFsmBaseAction, IPeopleAnimationEventsListener
{
    public GraphEvent? finishEvent;

    /// <summary>None plays nothing.</summary>
    protected abstract string? AnimationName { get; }

    public void OnAnimationFinished() => SendEvent(finishEvent);

    protected override void OnEnter()
    {
        if (AnimationName is { } animation) Person.Animation?.PlayAnimation(animation, this);
        else OnAnimationFinished();
        Finish();
    }
}

public sealed class PeoplePlayAnimation : PeoplePlayAnimationBase
{
    public Variable<string> animationName = "";

    protected override string AnimationName => animationName.Value;
}

public sealed class PeoplePlayRandomAnimation(params string[] animationNames) : PeoplePlayAnimationBase
{
    protected override string AnimationName => World.Random.Pick(animationNames);
}

/// <summary>What the person's place is for, exactly there.</summary>
public sealed class PeoplePlayCurrentSlotAnimation : PeoplePlayAnimationBase
{
    protected override string? AnimationName => Person.Slot.CurrentAnimation;

    protected override void OnEnter()
    {
        if (AnimationName is not null && Person.Slot.CurrentLockedSlot?.view is { } place)
            Person.Navigation?.Teleport(place.Position, place.Rotation);
        base.OnEnter();
    }
}

public sealed class PeoplePlayRequestedAnimation : PeoplePlayAnimationBase
{
    protected override string? AnimationName => (Person.Requests.TargetRequest as PeopleAnimationRequest)?.stateName;
}

/// <summary>What somebody does at their place while the work there goes on. Most places have nothing of the kind.</summary>
public sealed class MiradorPlayProcessAnimation : PeoplePlayAnimationBase
{
    protected override string? AnimationName => Person.Slot.ProcessAnimation;
}

/// <summary>The same for the client of whoever works in an office.</summary>
public sealed class MiradorForceClientPlayProcessAnimation : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        var client = (Person.AssociatedZone.AssociatedZone as OfficeRoomController)?.Client;
        if (client?.Slot.ProcessAnimation is { } animation) client.Animation?.PlayAnimation(animation);
        Finish();
    }
}

/// <summary>What stands in the person's zone joins in.</summary>
public sealed class MiradorPlayLinkedPointAnimations : PaxPeopleFsmBaseAction
{
    public Variable<string> animationName = "";

    protected override void OnEnter()
    {
        var room = (Person.AssociatedZone.AssociatedZone as PaxZoneController)?.View;
        room?.PlayLinkedAnimators(animationName.Value, fromStart: true);
        Finish();
    }
}
