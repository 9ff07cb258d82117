using Pax.Engine;

namespace Torvane.Zones;

/// <summary>The point at which the camera looks when it moves to a zone, and its zoom: 0 is closest, 1 is farthest away.</summary>
public sealed class ZoneZoomPoint : Component
{
    public float Zoom { get; init; } = 0.5f;
}
