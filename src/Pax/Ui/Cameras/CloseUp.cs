using System.Collections;
using System.Numerics;
using Pax.Engine;

namespace Torvane.Cameras;

/// <summary>How near somebody is seen.</summary>
/// <param name="View">In degrees.</param>
/// <param name="Tilt">How much less the camera looks down, in degrees.</param>
/// <param name="Middle">What lies in the middle, above their feet.</param>
public sealed record Shot(float View, float Tilt, float Middle)
{
    /// <summary>So near that a face can be seen.</summary>
    public static Shot Face { get; } = new(6.5f, 20, 0.7f);

    /// <summary>Seen as the street always is, with room to move about.</summary>
    public static Shot Stage { get; } = new(8, 0, 0) { Lasts = true };

    /// <summary>The camera stays there until it is unlocked: whatever else moves it meanwhile only says where it will land.</summary>
    public bool Lasts { get; private init; }
}

/// <summary>
/// Brings the camera down to somebody, goes along, and flies back to the street: to where it was, or wherever it is sent next. Each
/// flight begins at what is seen just then.
/// </summary>
internal sealed class CloseUp(CameraBounds3d camera)
{
    private readonly record struct Pose(Vector3 Center, float Zoom, float View, Quaternion Turn)
    {
        public static Pose Between(Pose one, Pose other, float share) => new(Vector3.Lerp(one.Center, other.Center, share),
            float.Lerp(one.Zoom, other.Zoom, share), float.Lerp(one.View, other.View, share),
            Quaternion.Slerp(one.Turn, other.Turn, share));
    }

    private Pose _street, _start, _seen;
    private Shot _shot = Shot.Face;
    private SceneObject? _person;
    private Vector3 _place, _offset;
    private float _way;
    private bool _isGoingHome;
    private Tween? _flight;

    public bool IsOn { get; private set; }
    public float ZoomAfterwards => _street.Zoom;

    public void Begin(SceneObject person, float seconds, Vector3 offset, Shot shot)
    {
        if (camera.CurrentCamera is not { } lens) return;
        if (!IsOn)
        {
            _seen = Look(lens);
            // Whatever is still on its way has an end: the street is seen from there afterwards.
            camera.World.Tweens.Kill(camera, complete: true);
            _street = Look(lens);
            Show(_seen);
        }
        camera.StopInertia();
        _person = person;
        _offset = offset;
        _shot = shot;
        _isGoingHome = false;
        Fly(seconds, null);
        if (IsOn) return;
        IsOn = true;
        camera.StartRoutine(Follow());
    }

    /// <summary>
    /// Flies back to the street: to that place and zoom, or to those that the camera had before. A shot that lasts stays, and only
    /// remembers them.
    /// </summary>
    public void LeaveFor(float seconds, Vector3? center = null, float? zoom = null, Action? onEnd = null)
    {
        _street = _street with { Center = center ?? _street.Center, Zoom = zoom ?? _street.Zoom };
        if (_isGoingHome || !_shot.Lasts) End(seconds, onEnd);
        else onEnd?.Invoke();
    }

    public void End(float seconds, Action? onEnd = null)
    {
        if (!IsOn) return;
        _street = WithinEdges(_street);
        _isGoingHome = true;
        Fly(seconds, onEnd);
    }

    public Vector3 FromMiddleTo(Vector2 viewportPoint, float zoom)
    {
        if (camera.CurrentCamera is not { } lens) return default;
        var seen = Look(lens);
        Show((IsOn ? _street : seen) with { Zoom = zoom });
        var way = camera.GetProjectedViewportPoint(viewportPoint) - camera.GetProjectedViewportPoint(new Vector2(0.5f));
        Show(seen);
        return way;
    }

    private IEnumerator Follow()
    {
        while (true)
        {
            if (_person.Exists()) _place = _person.Position + _offset + _shot.Middle * Vector3.UnitY;
            Show(Pose.Between(_start, _isGoingHome ? _street : Near, _way));
            if (_isGoingHome && _flight is not { IsActive: true }) break;
            yield return null;
        }
        IsOn = false;
        camera.StopInertia();
    }

    private Pose Near => new(_place, 0, _shot.View,
        _street.Turn * Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(_shot.Tilt)));

    private Pose Look(Camera lens) => new(camera.GetProjectedViewportPoint(new Vector2(0.5f)),
        camera.Object.Get<CameraBounds3dZoom>()?.ZoomFactor ?? 0, lens.FieldOfView, camera.Object.LocalRotation);

    /// <summary>
    /// Moved so that the camera lands inside its edges: from beyond them, the view would jump as soon as the player touches it.
    /// </summary>
    private Pose WithinEdges(Pose pose)
    {
        var seen = _seen;
        Show(pose);
        camera.RepositionCamera();
        var center = camera.GetProjectedViewportPoint(new Vector2(0.5f));
        Show(seen);
        return pose with { Center = center };
    }

    private void Show(Pose pose)
    {
        var thing = camera.Object;
        _seen = pose;
        thing.LocalRotation = pose.Turn;
        camera.CurrentCamera!.FieldOfView = pose.View;
        thing.Get<CameraBounds3dZoom>()?.ApplyZoom(pose.Zoom);
        thing.Position = pose.Center - thing.Forward * camera.Distance;
    }

    private void Fly(float seconds, Action? onEnd)
    {
        _flight?.Kill();
        _start = _seen;
        _way = 0;
        _flight = camera.World.Tweens.FromTo(camera, 0, value => _way = value, 1, seconds).Ease(Ease.SineInOut);
        if (onEnd is not null) _flight.OnEnd(_ => onEnd());
    }
}
