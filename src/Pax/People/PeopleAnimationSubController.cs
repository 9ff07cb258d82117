using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.People;

/// <summary>
/// Plays a person's animations. Only the listener of the latest request is told when its animation ends. If the animation can't be
/// played, the listener is told at once.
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

    /// <summary>Adapts the pace of the walking animation to this speed, in metres per second. Not used in this game.</summary>
    public void SetMovementSpeed(float movementSpeed) => _view?.Animator?.Set(PeopleClips.WalkSpeed, movementSpeed);

    public void PlayAnimation(string animationName, IPeopleAnimationEventsListener? listener = null) =>
        KeepListenerUntilEnd(listener, DropListenerAndGetAnimator()?.Play(animationName));

    public void PlayOneShotAnimation(string triggerName, IPeopleAnimationEventsListener? listener = null) =>
        KeepListenerUntilEnd(listener, DropListenerAndGetAnimator()?.SetTrigger(triggerName));

    /// <summary>Sets a bool of the animator, which starts the animation that depends on it. It plays until another animation is started.</summary>
    public void EnableState(string parameterName, IPeopleAnimationEventsListener? listener = null)
    {
        var animator = DropListenerAndGetAnimator();
        animator?.Set(parameterName, true);
        var isPlaying = animator?.Clips.Knows(parameterName);
        if (isPlaying == false)
            people.World.Log.Error($"character {people.model.template?.id} has no anim state {parameterName}");
        KeepListenerUntilEnd(listener, isPlaying);
    }

    /// <summary>
    /// Clears a bool of the animator, which ends the animation that depends on it. The listener of that animation isn't called;
    /// <paramref name="listener"/> is called at once.
    /// </summary>
    public void DisableState(string parameterName, IPeopleAnimationEventsListener? listener = null)
    {
        DropListenerAndGetAnimator()?.Set(parameterName, false);
        listener?.OnAnimationFinished();
    }

    public void OnAnimationFinished()
    {
        var listener = _listener;
        _listener = null;
        listener?.OnAnimationFinished();
    }

    /// <summary>
    /// Returns the animator for a new request, or logs an error and returns null. Removes the previous listener first, so that it isn't
    /// called when the new animation interrupts the old one.
    /// </summary>
    private Animator? DropListenerAndGetAnimator()
    {
        _listener = null;
        if (_view?.Animator is { IsDestroyed: false } animator) return animator;
        people.World.Log.Error("Error: Trying to access the animator but it has been destroyed.");
        return null;
    }

    /// <param name="isPlaying">Whether the animation has started. If it is false or null, the listener is told of the end at once.</param>
    private void KeepListenerUntilEnd(IPeopleAnimationEventsListener? listener, bool? isPlaying)
    {
        if (isPlaying == true) _listener = listener;
        else listener?.OnAnimationFinished();
    }
}
