using System.Numerics;

namespace Pax.Engine;

/// <summary>All colliders that are switched on: what a ray meets, and what is around a point.</summary>
public sealed class Space
{
    private readonly List<Collider> _colliders = [];

    internal LiveList<Collider> Volumes { get; } = new();
    internal int VolumesVersion { get; private set; } = 1;

    /// <summary>Everything on a layer that the ray goes through, nearest first.</summary>
    public List<Collider> Cast(Ray ray, string layer) =>
    [
        .. from collider in _colliders
           where collider.Object.Layer == layer
           let distance = collider.DistanceAlong(ray)
           where distance is not null
           orderby distance
           select collider,
    ];

    /// <summary>Everything that comes closer to a point than the radius.</summary>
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
