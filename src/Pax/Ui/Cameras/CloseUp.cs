using System.Numerics;
using Pax.Engine;

namespace Torvane.Cameras;

/// <summary>
/// Brings the camera down to somebody, so near that a face can be seen, goes along, and flies back to the street: to where it was,
/// or wherever it is sent next.
/// </summary>
internal sealed class CloseUp(CameraBounds3d camera)
{
    /// <summary>In degrees: how much is seen, and how much less the camera looks down.</summary>
    private const float View = 6.5f, Tilt = 20;
    private const float MiddleOfPerson = 0.7f;

    private readonly record struct Pose(Vector3 Center, float Zoom, float View, Quaternion Turn);

    private Pose _street;
    private SceneObject? _person;
    private Vector3 _place, _offset;
    private float _nearness;
    private Tween? _flight;

    public bool IsOn { get; private set; }

    public void Begin(SceneObject person, float seconds, Vector3 offset)
    {
        if (camera.CurrentCamera is not { } lens) return;
        var zoom = camera.Object.Get<CameraBounds3dZoom>()?.ZoomFactor ?? 0;
        if (!IsOn) _street = new Pose(
            camera.GetProjectedViewportPoint(new Vector2(0.5f)), zoom, lens.FieldOfView, camera.Object.LocalRotation);
        camera.StopInertia();
        (_person, _offset, IsOn) = (person, offset, true);
        Fly(1, seconds, null);
    }

    public void End(float seconds, Vector3? center = null, float? zoom = null, Action? onEnd = null)
    {
        if (!IsOn) return;
        _street = _street with { Center = center ?? _street.Center, Zoom = zoom ?? _street.Zoom };
        Fly(0, seconds, onEnd);
    }

    public void Tick()
    {
        if (_person.Exists()) _place = _person.Position + _offset + MiddleOfPerson * Vector3.UnitY;
        var thing = camera.Object;
        thing.LocalRotation = _street.Turn * Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(Tilt * _nearness));
        camera.CurrentCamera!.FieldOfView = float.Lerp(_street.View, View, _nearness);
        thing.Get<CameraBounds3dZoom>()?.ApplyZoom(float.Lerp(_street.Zoom, 0, _nearness));
        thing.Position = Vector3.Lerp(_street.Center, _place, _nearness) - thing.Forward * camera.Distance;
        if (_nearness == 0 && _flight is not { IsActive: true }) IsOn = false;
    }

    private void Fly(float to, float seconds, Action? onEnd)
    {
        _flight?.Kill();
        _flight = camera.World.Tweens.To(camera, () => _nearness, value => _nearness = value, to, seconds).Ease(Ease.SineInOut);
        if (onEnd is not null) _flight.OnEnd(_ => onEnd());
    }
}
