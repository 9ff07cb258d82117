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

/// <summary>Puts the person exactly on their place, and plays what one does there.</summary>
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
