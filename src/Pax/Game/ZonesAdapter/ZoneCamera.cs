using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>Brings a zone into the middle of what its menu leaves free.</summary>
public sealed class ZoneCamera(World world, IPaxCameraService camera, PaxUISystem uiSystem)
{
    public void LookAt(PaxZoneController zone, float seconds)
    {
        if (zone.View is { } view) LookAt(view.ZoomPoint.Position, view.Zoom, seconds);
    }

    public void LookAt(Vector3 point, float zoom, float seconds)
    {
        var before = camera.ZoomFactor;
        camera.ZoomFactor = zoom;
        var aside = camera.ViewportToWorldPoint(new Vector2(0.5f)) - camera.ViewportToWorldPoint(MiddleOfFreePart);
        camera.ZoomFactor = before;
        camera.CenterOnPoint(point + aside, zoom, seconds);
    }

    /// <summary>The menu opens at the foot of a tall window, and at the right of a wide one.</summary>
    private Vector2 MiddleOfFreePart
    {
        get
        {
            if (!world.Screen.IsWide) return new Vector2(0.5f, 0.68f);
            var menu = (Theme.DockWidth + 2 * Theme.DockEdge) * uiSystem.Object.Get<Canvas>()!.PixelsPerUnit / world.Screen.Width;
            return new Vector2((1 - menu) / 2, 0.5f);
        }
    }
}
