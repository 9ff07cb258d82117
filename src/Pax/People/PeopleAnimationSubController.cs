using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.People;

/// <summary>
/// Plays a person's animations. Whoever asked last hears of the end, once; if there is no such animation, at once, so that
/// nobody waits for ever.
/// </summary>
public sealed class PeopleAnimationSubController(PeopleController people) : IPeopleAnimationEventsListener
{
    private IPeopleView? _view;
    private IPeopleAnimationEventsListener? _listener;

    public void BindView(IPeopleView view)
    {
        _view = view;
        view.ListenToAnimationEvents(this);
    }

    public void UnbindView()
    {
        _view?.StopListeningToAnimationEvents();
        _view = null;
        _listener = null;
    }

    /// <summary>Metres a second: the steps keep time with it.</summary>
    public void SetMovementSpeed(float movementSpeed) => _view?.Animator?.Set(PeopleClips.WalkSpeed, movementSpeed);

    public void PlayAnimation(string animationName, IPeopleAnimationEventsListener? listener = null) =>
        Wait(listener, TakeAnimator()?.Play(animationName));

    public void PlayOneShotAnimation(string triggerName, IPeopleAnimationEventsListener? listener = null) =>
        Wait(listener, TakeAnimator()?.SetTrigger(triggerName));

    /// <summary>It ends when something else is played.</summary>
    public void EnableState(string parameterName, IPeopleAnimationEventsListener? listener = null)
    {
        var animator = TakeAnimator();
        animator?.Set(parameterName, true);
        var isPlaying = animator?.Clips.Knows(parameterName);
        if (isPlaying == false)
            people.World.Log.Error($"character {people.model.template?.id} has no anim state {parameterName}");
        Wait(listener, isPlaying);
    }

    /// <summary>Ends the state. Whoever waited for its end isn't told; the new listener is, at once.</summary>
    public void DisableState(string parameterName, IPeopleAnimationEventsListener? listener = null)
    {
        TakeAnimator()?.Set(parameterName, false);
        listener?.OnAnimationFinished();
    }

    public void OnAnimationFinished()
    {
        var listener = _listener;
        _listener = null;
        listener?.OnAnimationFinished();
    }

    /// <summary>Whoever waited is forgotten first, and does not hear of the end that comes from playing something else.</summary>
    private Animator? TakeAnimator()
    {
        _listener = null;
        if (_view?.Animator is { IsDestroyed: false } animator) return animator;
        people.World.Log.Error("Error: Trying to access the animator but it has been destroyed.");
        return null;
    }

    private void Wait(IPeopleAnimationEventsListener? listener, bool? isPlaying)
    {
        if (isPlaying == true) _listener = listener;
        else listener?.OnAnimationFinished();
    }
}
