using System.Numerics;

namespace Pax.Engine;

public readonly record struct Hit(Collider Collider, float Distance);

/// <summary>All colliders that are switched on: what a ray meets, and what is around a point.</summary>
public sealed class Space
{
    private readonly List<Collider> _colliders = [];

    internal LiveList<Collider> Volumes { get; } = new();
    internal int VolumesVersion { get; private set; } = 1;

    /// <summary>Everything on a layer that the ray goes through, nearest first.</summary>
    public List<Hit> Cast(Ray ray, string layer)
    {
        var hits = new List<Hit>();
        foreach (var collider in _colliders)
            if (collider.Object.Layer == layer && collider.DistanceAlong(ray) is { } distance) hits.Add(new Hit(collider, distance));
        return [.. hits.OrderBy(hit => hit.Distance)];
    }

    /// <summary>Everything that comes closer to a point than the radius.</summary>
    public List<Collider> Around(Vector3 point, float radius) => _colliders.FindAll(collider => collider.DistanceTo(point) <= radius);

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

public sealed partial class World
{
    public Space Space { get; } = new();
}
