using System.Numerics;
using Pax.Engine;
using Torvane.Modules.People.Runtime.Secondary;
using Torvane.People.Secondary;
using Torvane.Walk;

namespace Torvane.People;

/// <summary>Sends a person somewhere, turns it on the way, and says when it is there. Out of the world it does nothing.</summary>
public sealed class PeopleNavigationSubController(PeopleController people) : INavigationEventsListener
{
    public const string NAVIGATION_COMPLETED_EVENT = "NAVIGATION_COMPLETED";
    public const string NAVIGATION_ERROR_EVENT = "NAVIGATION_ERROR";

    private IPeopleNavigationEventsListener? _externalListener;
    private Quaternion? _finalRotation;
    private Turn? _turn;
    private int _walks;

    /// <param name="EndsNavigation">The turn was the whole task, and its end counts as an arrival; else the person turns while it walks.</param>
    private readonly record struct Turn(Quaternion From, Quaternion To, float Seconds, float Elapsed, bool EndsNavigation);

    public void Dispose()
    {
        people.BaseView?.Walk?.Dispose();
        _externalListener = null;
    }

    public void BindView(IPeopleView baseView) => baseView.ListenToNavigationEvents(this);

    public void UnbindView(IPeopleView baseView)
    {
        baseView.StopListeningToNavigationEvents();
        _finalRotation = null;
        _turn = null;
    }

    /// <summary>There is one at most: a new one takes its place.</summary>
    public void AddExternalEventsListener(IPeopleNavigationEventsListener listener) => _externalListener = listener;
    public void RemoveExternalEventsListener() => _externalListener = null;

    /// <summary>Only if it still listens: by now another one may have taken its place.</summary>
    public void RemoveExternalEventsListener(IPeopleNavigationEventsListener listener)
    {
        if (_externalListener == listener) _externalListener = null;
    }

    public void Teleport(Vector3 worldPoint, Quaternion rotation)
    {
        Stop();
        _turn = null;
        if (people.BaseView is { } view)
        {
            view.Transform.Position = worldPoint;
            view.Transform.Rotation = rotation;
        }
    }

    public void MoveTo(Vector3 worldPoint, Quaternion? rotation = null)
    {
        if (people.BaseView is not { } view) return;
        SetOff(view, rotation);
        view.Walk?.MoveWithPathfinding(view.Position, worldPoint);
    }

    public void MoveThrough(List<Vector3> path)
    {
        if (people.BaseView is not { } view) return;
        SetOff(view, null);
        view.Walk?.MoveWithPath(path);
    }

    public void Look(Vector3 forward)
    {
        _finalRotation = Directions.Facing(forward);
        Look(_finalRotation.Value);
    }

    public void Look(Quaternion rotation) => StartTurn(rotation, endsNavigation: true);
    public void Rotate(Quaternion rotation) => StartTurn(rotation, endsNavigation: false);

    public void Stop()
    {
        _finalRotation = null;
        if (people.BaseView is not { } view || !view.IsMoving && view.Walk?.IsPaused != true) return;
        view.IsMoving = false;
        view.Walk?.ForceStopWalk();
        _turn = null;
    }

    /// <summary>Only turns the person: the <see cref="UnitWalkSystem"/> moves it.</summary>
    public void Tick(float deltaTime)
    {
        if (_turn is not { } turn || people.BaseView is not { } view) return;
        var elapsed = turn.Elapsed + deltaTime;
        _turn = elapsed < turn.Seconds ? turn with { Elapsed = elapsed } : null;
        view.Transform.Rotation = _turn is null ? turn.To : Quaternion.Slerp(turn.From, turn.To, elapsed / turn.Seconds);
        if (_turn is not null) return;
        if (turn.EndsNavigation) OnNavigationCompleted();
        else _externalListener?.OnLookDirectionReached(people);
    }

    /// <summary>At the end of a way, or of a look.</summary>
    public void OnNavigationCompleted()
    {
        if (_finalRotation is { } rotation)
        {
            _finalRotation = null;
            Look(rotation);
            return;
        }
        Stop();
        var listener = _externalListener;
        var walk = _walks;
        people.SendEvent(NAVIGATION_COMPLETED_EVENT);

        // The machine may have answered with another walk, whose listener has to wait for its end.
        if (listener == _externalListener && walk == _walks) listener?.OnTargetPointReached(people);
    }

    public void OnNavigationSegmentCompleted(Vector3 directionNextPoint)
    {
        _turn = null;
        var direction = directionNextPoint with { Y = 0 };
        if (direction != Vector3.Zero) Rotate(Directions.Facing(direction));
        _externalListener?.OnPathNodeReached(people, direction);
    }

    public void OnNavigationError(string errorMessage)
    {
        people.World.Log.Error(
            $"Failed to perform navigation operation for people with ID {people.model.id}\nError:{errorMessage}");
        Stop();
        var listener = _externalListener;
        var walk = _walks;
        people.SendEvent(NAVIGATION_ERROR_EVENT);
        if (listener == _externalListener && walk == _walks) listener?.OnNavigationError(errorMessage);
    }

    private void SetOff(IPeopleView view, Quaternion? finalRotation)
    {
        _finalRotation = finalRotation;
        _turn = null;
        _walks++;
        view.IsMoving = true;
    }

    private void StartTurn(Quaternion rotation, bool endsNavigation)
    {
        if (people.BaseView is not { } view) return;
        var degrees = view.Rotation.DegreesTo(rotation);
        _turn = new Turn(view.Rotation, rotation, degrees == 0 ? 0 : degrees / view.RotationSpeed, 0, endsNavigation);
    }
}
