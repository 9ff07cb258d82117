using System.Numerics;

namespace Pax.Engine;

/// <summary>All colliders that are switched on. Finds those that a ray hits, as at a tap, and those around a point.</summary>
public sealed class Space
{
    private readonly List<Collider> _colliders = [];

    internal LiveList<Collider> Volumes { get; } = new();

    /// <summary>Changes whenever a volume is added, moved or resized. Colliders then check again which volumes they are in.</summary>
    internal int VolumesVersion { get; private set; } = 1;

    /// <summary>All colliders on this layer that the ray hits, the nearest first.</summary>
    public List<Collider> Cast(Ray ray, string layer) =>
    [
        .. from collider in _colliders
           where collider.Object.Layer == layer
           let distance = collider.DistanceAlong(ray)
           where distance is not null
           orderby distance
           select collider,
    ];

    public List<Collider> Around(Vector3 point, float radius) =>
        _colliders.FindAll(collider => collider.DistanceTo(point) <= radius);

    internal void Add(Collider collider)
    {
        _colliders.Add(collider);
        if (!collider.IsVolume) return;
        Volumes.Add(collider);
        VolumesChanged();
    }

    internal void Remove(Collider collider)
    {
        _colliders.Remove(collider);
        Volumes.Remove(collider);
    }

    internal void VolumesChanged() => VolumesVersion++;
}
