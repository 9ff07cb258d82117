using Pax.Engine;

namespace Torvane.Zones;

/// <summary>Where the camera looks when it is shown a zone, and from how far: 0 closest, 1 farthest.</summary>
public sealed class ZoneZoomPoint : Component
{
    public float Zoom { get; init; } = 0.5f;
}
