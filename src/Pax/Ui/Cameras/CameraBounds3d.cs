using System.Numerics;
using Pax.Engine;

namespace Torvane.Cameras;

public enum enumStatus { NONE, SWIPE, INTERTIA, AUTOMOVE }

public enum enumAxis { BOTH, HORIZONTAL, VERTICAL }

/// <summary>
/// Pans the camera of its object with the finger and lets it glide on. The camera always stays <see cref="Distance"/> away
/// from the ground under the middle of the screen, and inside its bounds. It moves only when its owner ticks it.
/// </summary>
public partial class CameraBounds3d : Component
{
    private const string MoveId = "Move";
    private const float FollowSpeed = 15;
    private const float Still = 0.001f;
    private const float Arrived = 0.1f;

    private enumStatus _status;
    private Vector2 _touch2D;
    private Vector3 _targetPosition;
    private Vector3 _lastMove;
    private bool _lastSwipeStartOk, _mayHaveMissedStart;

    public enumAxis Axis { get; set; }

    /// <summary>A swipe that begins over the interface does not move the world.</summary>
    public bool CheckUIItself { get; set; }
    public float InertiaReductionForce { get; set; } = 2.5f;
    public float Distance { get; set; } = 7;

    /// <summary>Kept on the ground in the middle of the view, for whoever listens to the city.</summary>
    public SceneObject? RemoteAudioListener { get; set; }

    public Plane plane = new(Vector3.UnitY, 0);
    public Vector3 horizontalAxis = Vector3.UnitX;
    public Vector3 verticalAxis = Vector3.UnitZ;

    public Camera? CurrentCamera { get; private set; }
    public bool IsInitialized { get; private set; }

    /// <summary>How often the finger has pulled: whoever moved the camera knows by it that the player looks elsewhere now.</summary>
    public int Pulls { get; private set; }

    /// <summary>Whether the finger pans.</summary>
    public bool ListeningEvents { get; private set; }

    public void Initialize()
    {
        if (IsInitialized) return;
        IsInitialized = true;
        CurrentCamera = Object.Get<Camera>();
        _targetPosition = Object.Position;
        horizontalAxis = OnGround(Object.Right);
        verticalAxis = OnGround(Object.Forward);
        SubscribeToEvents();
        InitializeInternal();
    }

    public void Dispose()
    {
        IsInitialized = false;
        DisposeInternal();
        UnsubscribeToEvents();
    }

    public void SubscribeToEvents()
    {
        if (ListeningEvents || IsDestroyed) return;
        ListeningEvents = _mayHaveMissedStart = true;
        World.Pointer.Swiped += OnSwipe;
    }

    public void UnsubscribeToEvents()
    {
        World.Pointer.Swiped -= OnSwipe;
        ListeningEvents = false;
    }

    public void Tick(float deltaTime)
    {
        if (_status is enumStatus.SWIPE or enumStatus.AUTOMOVE) Follow(deltaTime);
        else if (_status == enumStatus.INTERTIA) Glide(deltaTime);
        if (RemoteAudioListener.Exists()) RemoteAudioListener.Position = GetProjectedViewportPoint(new Vector2(0.5f, 0.5f));
    }

    private void Follow(float deltaTime)
    {
        var before = Object.Position;
        var next = Vector3.Lerp(before, _targetPosition, Math.Clamp(deltaTime * FollowSpeed, 0, 1));
        _lastMove = next - before;
        SetCameraPosition(next);
        RepositionCamera();
        var isThere = Vector3.Distance(_targetPosition, Object.Position) < Arrived;
        if (_status == enumStatus.AUTOMOVE && isThere) _status = enumStatus.INTERTIA;
    }

    private void Glide(float deltaTime)
    {
        SetCameraPosition(Object.Position + _lastMove);
        _lastMove -= _lastMove * Math.Clamp(InertiaReductionForce * deltaTime, 0, 1);
        if (_lastMove.Length() < Still) _status = enumStatus.NONE;
        RepositionCamera();
    }

    /// <summary>Stops the view where it is. A finger that still pulls takes hold of the city anew.</summary>
    public void StopInertia()
    {
        _status = enumStatus.NONE;
        _mayHaveMissedStart = true;
    }

    /// <summary>Ends a pull as if the finger had left: the view glides on.</summary>
    public void LetGo()
    {
        if (_status == enumStatus.SWIPE) _status = enumStatus.INTERTIA;
    }

    /// <summary>Moves the view by a distance on the ground, as a finger would.</summary>
    public void ApplyMovement(Vector2 delta)
    {
        _targetPosition = GetCorrectedCameraPosition(Object.Position - horizontalAxis * delta.X - verticalAxis * delta.Y);
        _status = enumStatus.AUTOMOVE;
    }

    /// <summary>Brings a point of the world to the middle of the screen. Until it is there, the finger does not pan.</summary>
    public void MoveCamera(Vector3 target, float duration, Action? onFinish = null)
    {
        _status = enumStatus.NONE;
        World.Tweens.KillId(MoveId);
        var wasListening = ListeningEvents;
        UnsubscribeToEvents();
        MoveTween(target, duration, applyAxisLimitation: true, () =>
        {
            if (wasListening) SubscribeToEvents();
            onFinish?.Invoke();
        });
    }

    public void MoveTween(Vector3 target, float duration, bool applyAxisLimitation, Action? onFinish = null)
    {
        // The latest move counts, however long an older one would take.
        World.Tweens.KillId(MoveId);
        _targetPosition = PositionOver(applyAxisLimitation ? AlongAxis(target) : target);
        if (duration <= 0)
        {
            SetCameraPosition(_targetPosition);
            RepositionCamera();
            onFinish?.Invoke();
            return;
        }
        var move = World.Tweens.To(this, () => Object.Position, p => Object.Position = p, _targetPosition, duration)
            .For(this, MoveId);
        move.OnStep(() =>
        {
            SetCameraPosition(Object.Position);
            RepositionCamera();
        });
        if (onFinish is not null) move.OnEnd(_ => { if (!IsDestroyed) onFinish(); });
    }

    /// <summary>A camera that pans along one axis only leaves the point where it is on the other.</summary>
    private Vector3 AlongAxis(Vector3 target)
    {
        if (Axis == enumAxis.BOTH || CurrentCamera is null) return target;
        var onScreen = CurrentCamera.WorldToScreen(target);
        var isVertical = Axis == enumAxis.VERTICAL;
        return GroundUnder(isVertical ? new Vector2(Middle.X, onScreen.Y) : new Vector2(onScreen.X, Middle.Y), target);
    }

    /// <summary>Where the camera stands when it has that point in the middle of the screen.</summary>
    internal Vector3 PositionOver(Vector3 target) =>
        GetCorrectedCameraPosition(target - GroundUnder(Middle, target) + Object.Position);

    /// <summary>Puts the camera there and slides it along its view until its distance to the ground is right.</summary>
    public Vector3 SetCameraPosition(Vector3 position)
    {
        Object.Position = position;
        var center = GroundUnder(Middle, position);
        return Object.Position = center + (position - center).Unit() * Distance;
    }

    public Vector3 GetCorrectedCameraPosition(Vector3 position)
    {
        var before = Object.Position;
        var corrected = SetCameraPosition(position);
        Object.Position = before;
        return corrected;
    }

    public Vector3 GetProjectedViewportPoint(Vector2 viewportPoint) =>
        GroundUnder(viewportPoint * World.Screen.Size, Object.Position);

    public void SetNewDistance(float distance)
    {
        Distance = distance;
        SetCameraPosition(Object.Position);
        RepositionCamera();
    }

    internal Vector3 GroundUnderHand => GroundUnder(World.Input.Position, Object.Position);

    /// <summary>
    /// Moves the view until that point lies under the hand again: whoever zooms at something wants to go on looking at it.
    /// </summary>
    internal void BringUnderHand(Vector3 ground)
    {
        var way = ground - GroundUnderHand;
        _targetPosition += way;
        SetCameraPosition(Object.Position + way);
        RepositionCamera();
    }

    protected virtual void InitializeInternal() { }
    protected virtual void DisposeInternal() { }

    private static Vector3 OnGround(Vector3 direction) => (direction with { Y = 0 }).Unit();

    private Vector2 Middle => new(World.Screen.Width / 2, World.Screen.Height / 2);

    /// <summary>Where the ray through a pixel meets the ground; the other point when it never does.</summary>
    private Vector3 GroundUnder(Vector2 pixel, Vector3 otherwise)
    {
        if (CurrentCamera is null) return otherwise;
        var ray = CurrentCamera.ScreenRay(pixel);
        if (Math.Abs(ray.Direction.Y) < 1e-6f) return otherwise;
        return ray.Origin - ray.Direction * ((ray.Origin.Y - plane.Normal.Y * plane.D) / ray.Direction.Y);
    }

    private void OnSwipe(Swipe swipe)
    {
        // A finger that began to pull while the camera moved by itself takes hold where it is by now.
        if (swipe.Stage == SwipeStage.Start) BeginSwipe(swipe);
        else if (swipe.Stage == SwipeStage.Move && _mayHaveMissedStart) BeginSwipe(swipe with { Start = swipe.Position });
        else if (swipe.Stage == SwipeStage.Move) Drag(swipe);
        else LetGo();
    }

    private void BeginSwipe(Swipe swipe)
    {
        _mayHaveMissedStart = false;
        if (CurrentCamera is null) return;
        _lastSwipeStartOk = !CheckUIItself || !World.Pointer.IsTapCovered;
        if (!_lastSwipeStartOk) return;
        _targetPosition = Object.Position;
        _status = enumStatus.SWIPE;
        _touch2D = swipe.Start;
        Drag(swipe);
    }

    /// <summary>The ground follows the finger.</summary>
    private void Drag(Swipe swipe)
    {
        if (!_lastSwipeStartOk || CurrentCamera is null || swipe.Fingers > 1) return;
        var from = GroundUnder(_touch2D, Vector3.Zero);
        var delta = GroundUnder(swipe.Position, from) - from;
        if (Axis == enumAxis.HORIZONTAL) delta.Y = 0;
        if (Axis == enumAxis.VERTICAL) delta.X = 0;
        _touch2D = swipe.Position;
        _targetPosition -= delta;
        Pulls++;
    }
}
