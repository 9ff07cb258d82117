using Pax.Engine;

namespace Torvane.Cameras;

/// <summary>
/// Zooms with two fingers or the wheel. A zoom value multiplies the distance that the camera started with: smaller is
/// closer. The factor says where between both limits it is: 0 closest, 1 farthest.
/// </summary>
public sealed class CameraBounds3dZoom : Component
{
    /// <summary>The id of every tween that zooms by itself, so that the next one can end it, and the hand too.</summary>
    internal const string MotionId = "Zoom";

    private Camera? _currentCamera;
    private CameraBounds3d? _cameraBounds3d;
    private bool _initialized;
    private bool _listeningEvents;
    private bool _wasCameraMovementEnabled;
    private float _currentZoom;
    private float _originalDistance;
    private float _originalOrthoSize;
    private float _originalMinZoom;
    private float _originalMaxZoom;

    /// <summary>How many pixels of pinch change the zoom value by 1.</summary>
    public float ReducePinchFactor { get; set; } = 7500;
    public float maximumZoom = 1.2f;
    public float minimumZoom = 0.8f;

    public float ZoomFactor => FactorOf(_currentZoom);

    public float FactorOf(float zoom) => HasRange ? (zoom - minimumZoom) / (maximumZoom - minimumZoom) : 0;

    private bool HasRange => maximumZoom != minimumZoom;

    public void EnableZoom()
    {
        if (_listeningEvents) return;
        _listeningEvents = true;
        World.Pointer.Pinched += OnPinch;
    }

    public void DisableZoom()
    {
        if (!_listeningEvents) return;
        _listeningEvents = false;
        World.Pointer.Pinched -= OnPinch;
        EndPinch();
    }

    public void ApplyZoom(float factor) => ApplyZoomFactor(minimumZoom + Math.Clamp(factor, 0, 1) * (maximumZoom - minimumZoom));

    public void ApplyZoomFactor(float zoom)
    {
        _currentZoom = zoom;
        if (_currentCamera is { IsOrthographic: true }) _currentCamera.OrthographicSize = _originalOrthoSize * zoom;
        else _cameraBounds3d?.SetNewDistance(_originalDistance * zoom);
    }

    /// <summary>A step outwards stops at the upper limit, any other at the lower one.</summary>
    public bool ApplyNewZoomFactor(float delta)
    {
        var zoom = _currentZoom + delta;
        ApplyZoomFactor(delta > 0 ? Math.Min(zoom, maximumZoom) : Math.Max(zoom, minimumZoom));
        return true;
    }

    public Tween ApplyZoomTween(float factor, float duration) =>
        World.Tweens.To(this, () => ZoomFactor, ApplyZoom, factor, duration);

    public void ResetZoomLimits()
    {
        minimumZoom = _originalMinZoom;
        maximumZoom = _originalMaxZoom;
    }

    protected override void OnEnabled()
    {
        if (!_initialized) TakeOriginals();
        EnableZoom();
    }

    protected override void OnDisabled() => DisableZoom();

    private void TakeOriginals()
    {
        _initialized = true;
        _currentZoom = 1;
        _currentCamera = Object.Get<Camera>();
        _cameraBounds3d = Object.Get<CameraBounds3d>();
        _originalDistance = _cameraBounds3d?.Distance ?? 0;
        _originalOrthoSize = _currentCamera?.OrthographicSize ?? 0;
        _originalMinZoom = minimumZoom;
        _originalMaxZoom = maximumZoom;
    }

    private void OnPinch(float change, bool hasEnded)
    {
        if (hasEnded) EndPinch();
        else if (HasRange) Pinch(change);
    }

    /// <summary>Two fingers zoom and do not pan as well.</summary>
    private void Pinch(float change)
    {
        if (_cameraBounds3d is { ListeningEvents: true })
        {
            _wasCameraMovementEnabled = true;
            _cameraBounds3d.UnsubscribeToEvents();
        }
        World.Tweens.KillId(MotionId);
        var held = _cameraBounds3d?.GroundUnderHand ?? default;
        ApplyNewZoomFactor(-change / ReducePinchFactor);
        _cameraBounds3d?.BringUnderHand(held);
    }

    private void EndPinch()
    {
        if (_wasCameraMovementEnabled) _cameraBounds3d?.SubscribeToEvents();
        _wasCameraMovementEnabled = false;
    }
}
