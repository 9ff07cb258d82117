using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Whoever drags the city until no room of the practice is in sight glides back to the nearest. What can be bought counts, so the
/// limits grow with the practice. A menu may show any room.
/// </summary>
public sealed class PracticeLimits(ICameraService cameraService, IZonesSystem zones, PaxUISystem uiSystem)
{
    private const float Haste = 9, SecondsBetweenLooks = 1;

    private Vector2 _min, _max;
    private float _nextLook;

    public void Tick(float deltaTime)
    {
        _nextLook -= deltaTime;
        if (_nextLook <= 0) Measure();
        if (uiSystem.IsMenuOpen || cameraService.Camera is not { } camera) return;
        var eye = camera.Object.Position;
        var sight = camera.Object.Forward;
        if (sight.Y >= 0) return;
        var ground = eye - sight * (eye.Y / sight.Y);
        var seen = new Vector2(ground.X, ground.Z);
        var back = (Vector2.Clamp(seen, _min, _max) - seen) * (1 - MathF.Exp(-Haste * deltaTime));
        if (back != Vector2.Zero) cameraService.WorldCamera.Object.Position += new Vector3(back.X, 0, back.Y);
    }

    private void Measure()
    {
        _nextLook = SecondsBetweenLooks;
        _min = new Vector2(float.MaxValue);
        _max = new Vector2(float.MinValue);
        foreach (var zone in zones.All<PaxZoneController>())
        {
            if (zone.HasParent || zone.ShouldShowRoof || zone.View?.Object.Get<CityZone>()?.Plot is not { } plot) continue;
            _min = Vector2.Min(_min, new Vector2(plot.X, plot.Z));
            _max = Vector2.Max(_max, new Vector2(plot.X + plot.Width, plot.Z + plot.Depth));
        }
        if (_min.X > _max.X)
        {
            _min = new Vector2(float.MinValue);
            _max = new Vector2(float.MaxValue);
        }
    }
}
