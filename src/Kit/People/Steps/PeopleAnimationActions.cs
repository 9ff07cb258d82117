using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.People.Fsm;

/// <summary>Base of actions that start an animation and finish at once. An event is sent when the animation ends.</summary>
public abstract class PeopleAnimationAction : PeopleFsmBaseAction, IPeopleAnimationEventsListener
{
    public GraphEvent? onAnimationFinishedEvent;

    protected abstract void Play(PeopleAnimationSubController animation);

    public void OnAnimationFinished() => SendEvent(onAnimationFinishedEvent);

    protected sealed override void OnEnterInternal()
    {
        if (Person.Animation is { } animation) Play(animation);
        Finish();
    }
}

/// <summary>
/// Switches on or off an animation that plays until it is changed again, such as sitting. Switching it off sends
/// <see cref="PeopleAnimationAction.onAnimationFinishedEvent"/> at once.
/// </summary>
public sealed class PeopleChangeAnimationState : PeopleAnimationAction
{
    public Variable<string> parameterName = "";
    public Variable<bool> parameterValue = true;

    protected override void Play(PeopleAnimationSubController animation)
    {
        if (parameterValue.Value) animation.EnableState(parameterName.Value, this);
        else animation.DisableState(parameterName.Value, this);
    }
}

/// <summary>Plays an animation once.</summary>
public sealed class PeopleTriggerAnimation : PeopleAnimationAction
{
    public Variable<string> triggerName = "";

    protected override void Play(PeopleAnimationSubController animation) =>
        animation.PlayOneShotAnimation(triggerName.Value, this);
}
