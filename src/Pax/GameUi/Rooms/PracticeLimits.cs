using System.Numerics;
using Torvane.Cameras;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Keeps the camera over the practice: when the player drags the city too far, the camera glides back. The limits enclose all rooms that
/// are built or on offer. They don't apply while a menu is open.
/// </summary>
public sealed class PracticeLimits(ICameraService cameraService, IZonesSystem zones, PaxUISystem uiSystem)
{
    /// <summary>Speed at which the camera glides back: each second the distance shrinks by the factor e^−9.</summary>
    private const float GlideRate = 9;

    private const float SecondsBetweenMeasurements = 1;

    private Vector2 _min, _max;
    private float _secondsToMeasurement;

    public void Tick(float deltaTime)
    {
        _secondsToMeasurement -= deltaTime;
        if (_secondsToMeasurement <= 0) MeasurePractice();
        if (uiSystem.IsMenuOpen || cameraService.Camera is not { } camera) return;
        var eye = camera.Object.Position;
        var direction = camera.Object.Forward;
        var looksAtSky = direction.Y >= 0;
        if (looksAtSky) return;
        var pointOnGround = eye - direction * (eye.Y / direction.Y);
        var center = new Vector2(pointOnGround.X, pointOnGround.Z);
        var stepBack = (Vector2.Clamp(center, _min, _max) - center) * (1 - MathF.Exp(-GlideRate * deltaTime));
        if (stepBack != Vector2.Zero) camera.Object.Position += new Vector3(stepBack.X, 0, stepBack.Y);
    }

    private void MeasurePractice()
    {
        _secondsToMeasurement = SecondsBetweenMeasurements;
        _min = new Vector2(float.MaxValue);
        _max = new Vector2(float.MinValue);
        foreach (var zone in zones.All<PaxZoneController>())
        {
            if (zone.HasParent) continue;
            var isLocked = zone.ShouldShowRoof;
            if (isLocked || zone.View?.Object.Get<CityZone>()?.Plot is not { } plot) continue;
            _min = Vector2.Min(_min, new Vector2(plot.X, plot.Z));
            _max = Vector2.Max(_max, new Vector2(plot.X + plot.Width, plot.Z + plot.Depth));
        }
        var hasNoRoom = _min.X > _max.X;
        if (hasNoRoom)
        {
            _min = new Vector2(float.MinValue);
            _max = new Vector2(float.MaxValue);
        }
    }
}
