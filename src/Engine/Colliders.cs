using System.Numerics;

namespace Pax.Engine;

/// <summary>A box that a tap can hit, turned and scaled with its object.</summary>
public sealed class BoxCollider : Component
{
    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    protected override void OnEnabled() => World.Colliders.Add(this);
    protected override void OnDisabled() => World.Colliders.Remove(this);

    /// <summary>How far along the ray the box begins; none when it is missed or lies behind.</summary>
    internal float? DistanceAlong(Ray ray)
    {
        var (from, to) = (Object.ToLocal(ray.Origin), Object.ToLocal(ray.Origin + ray.Direction));
        // Through a box that is flat or lies along the ray, one of these divides by zero: infinities compare as they should.
        var a = (Center - Size / 2 - from) / (to - from);
        var b = (Center + Size / 2 - from) / (to - from);
        var (near, far) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var (enters, leaves) = (Math.Max(near.X, Math.Max(near.Y, near.Z)), Math.Min(far.X, Math.Min(far.Y, far.Z)));
        return enters <= leaves && leaves >= 0 ? Math.Max(enters, 0) : null;
    }
}

/// <summary>All colliders of a world that are switched on.</summary>
public sealed class Colliders
{
    private readonly List<BoxCollider> _all = [];

    /// <summary>The objects of a layer that the ray meets, nearest first.</summary>
    public IReadOnlyList<SceneObject> HitsAlong(Ray ray, string layer) =>
    [
        .. from collider in _all
           where collider.Object.Layer == layer
           let distance = collider.DistanceAlong(ray)
           where distance is not null
           orderby distance
           select collider.Object,
    ];

    internal void Add(BoxCollider collider) => _all.Add(collider);
    internal void Remove(BoxCollider collider) => _all.Remove(collider);
}
