using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Brings a zone, or a piece in it, into the middle of what its menu leaves free, whatever the window becomes.</summary>
public sealed class ZoneCamera
{
    private const float SecondsAfterResize = 0.3f, SecondsBack = 0.5f;

    private readonly World _world;
    private readonly IPaxCameraService _camera;
    private readonly PaxUISystem _uiSystem;
    private (Vector3 Point, float Zoom)? _shown;
    private (SceneObject Target, float Zoom)? _followed;
    private float _playersZoom;
    private int _pulls;

    public ZoneCamera(World world, IPaxCameraService camera, PaxUISystem uiSystem)
    {
        _world = world;
        _camera = camera;
        _uiSystem = uiSystem;
        uiSystem.Object.Add(new WindowWatch { Changed = ShowAgain });
        uiSystem.LastMenuLeaves += GoBack;
    }

    private sealed class WindowWatch : FollowsWindow
    {
        public required Action Changed { get; init; }

        protected override void Arrange() => Changed();
    }

    public void LookAt(PaxZoneController zone, float seconds)
    {
        if (zone.View is { IsDestroyed: false } view) LookAt(view.ZoomPoint.Position, view.Zoom, seconds);
    }

    /// <summary>Keeps that point in sight until the last menu closes.</summary>
    public void LookAt(Vector3 point, float zoom, float seconds)
    {
        RememberView();
        _shown = (point, zoom);
        _pulls = _camera.WorldCamera.Pulls;
        _camera.CenterOnPoint(point + Aside(zoom), zoom, seconds);
    }

    /// <summary>Goes with somebody until it is let go. A room whose folder has gone is forgotten.</summary>
    public void Follow(SceneObject target, float zoom)
    {
        RememberView();
        if (_followed?.Target == target) return;
        _followed = (target, zoom);
        if (!_uiSystem.HasStacked(PopupPlace.BelowRoom)) _shown = null;
        _camera.ZoomTo(zoom, SecondsBack, Ease.SineInOut);
        _camera.LockOnElement(target, Beside(zoom));
    }

    /// <summary>
    /// Back to the room whose folder is still open, or to the player's distance, with whoever it was in the middle. On the way to another
    /// menu it stays where it is.
    /// </summary>
    public void LetGo()
    {
        if (_followed is not var (target, zoom)) return;
        _followed = null;
        _camera.Unlock();
        if (_shown is var (point, closeUp)) _camera.CenterOnPoint(point + Aside(closeUp), closeUp, SecondsBack);
        else
        {
            _shown = (target.Position, zoom);
            _pulls = _camera.WorldCamera.Pulls;
            if (!_uiSystem.IsOnWay) GoBack();
        }
    }

    /// <summary>Whoever the camera follows is shown a little above the middle, which is taken back here.</summary>
    private Vector3 Beside(float zoom) => Aside(zoom)
        - ((_camera.Camera?.Object.Forward ?? default) with { Y = 0 }).Unit() * CameraService.ZOOM_POINT_FACTOR;

    /// <summary>From the middle of the window to the middle of its free part, on the ground.</summary>
    private Vector3 Aside(float zoom) => -_camera.FromMiddleTo(MiddleOfFreePart, zoom);

    /// <summary>
    /// Notes how far away the player had the camera. It may still be on its way back there from another folder, so what counts is its
    /// goal.
    /// </summary>
    private void RememberView()
    {
        if (_shown is null && _followed is null) _playersZoom = _camera.ZoomGoal;
    }

    /// <summary>
    /// Goes back to the player's distance, with the room in the middle of the whole window. If he has dragged the city meanwhile, only
    /// the distance changes.
    /// </summary>
    private void GoBack()
    {
        if (_shown is not var (point, _)) return;
        _shown = null;
        if (_pulls == _camera.WorldCamera.Pulls) _camera.CenterOnPoint(point, _playersZoom, SecondsBack);
        else _camera.ZoomTo(_playersZoom, SecondsBack, Ease.SineInOut);
    }

    private void ShowAgain()
    {
        if (_followed is var (target, closeUp))
        {
            if (target.Exists()) _camera.LockOnElement(target, Beside(closeUp));
        }
        else if (_shown is var (point, zoom)) LookAt(point, zoom, SecondsAfterResize);
    }

    /// <summary>The menu opens at the foot of a tall window, and at the right of a wide one.</summary>
    private Vector2 MiddleOfFreePart
    {
        get
        {
            if (!_world.Screen.IsWide) return new Vector2(0.5f, 0.68f);
            var pixels = (Theme.DockWidth + 2 * Theme.DockEdge) * _uiSystem.Object.Get<Canvas>()!.PixelsPerUnit;
            var menu = pixels / _world.Screen.Width;
            return new Vector2((1 - menu) / 2, 0.5f);
        }
    }
}
