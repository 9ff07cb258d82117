using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.People.Fsm;

/// <summary>Plays something and finishes; its end comes as an event to the graph that the action stands in.</summary>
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

public sealed class PeopleTriggerAnimation : PeopleAnimationAction
{
    public Variable<string> triggerName = "";

    protected override void Play(PeopleAnimationSubController animation) =>
        animation.PlayOneShotAnimation(triggerName.Value, this);
}
