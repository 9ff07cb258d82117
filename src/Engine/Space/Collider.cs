using System.Numerics;

namespace Pax.Engine;

/// <summary>Hears on a volume who comes and goes, and on whoever moves which volumes it enters and leaves.</summary>
public interface ITouched
{
    void OnTouchBegins(Collider other);
    void OnTouchEnds(Collider other);
}

/// <summary>A box around an object, turned and scaled with it: rays find it, and volumes notice what moves in them.</summary>
public sealed class Collider : Component, IFrame
{
    private readonly List<Collider> _touched = [];
    private (Vector3, Quaternion) _pose;
    private Vector3 _lookedFrom;
    private float _freeWay;
    private int _knownVolumes;

    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>It tells who is inside; see <see cref="ITouched"/>.</summary>
    public bool IsVolume { get; set; }

    /// <summary>Volumes notice it, as they do people and pets. Only its middle counts.</summary>
    public bool IsNoticed { get; set; }

    /// <summary>For a volume who is inside, else the volumes it is in.</summary>
    public IReadOnlyList<Collider> Touched => _touched;

    /// <summary>How far the box is from a point; negative inside.</summary>
    public float DistanceTo(Vector3 point)
    {
        var beyond = Vector3.Abs(Inside(point)) - Half;
        var outside = Vector3.Max(beyond, Vector3.Zero).Length();
        return outside > 0 ? outside : Math.Max(beyond.X, Math.Max(beyond.Y, beyond.Z));
    }

    /// <summary>Where a ray enters the box; 0 when it starts inside, none when it misses.</summary>
    public float? DistanceAlong(Ray ray)
    {
        var origin = Inside(ray.Origin);
        var direction = Vector3.Transform(ray.Direction, Quaternion.Inverse(Object.Rotation));
        var enter = 0f;
        var leave = float.PositiveInfinity;
        for (var axis = 0; axis < 3; axis++)
        {
            if (direction[axis] == 0)
            {
                if (Math.Abs(origin[axis]) > Half[axis]) return null;
                continue;
            }
            var one = (-Half[axis] - origin[axis]) / direction[axis];
            var other = (Half[axis] - origin[axis]) / direction[axis];
            enter = Math.Max(enter, Math.Min(one, other));
            leave = Math.Min(leave, Math.Max(one, other));
        }
        return enter <= leave ? enter : null;
    }

    public void OnFrame(float seconds)
    {
        if (IsVolume && _pose != (Object.Position, Object.Rotation))
        {
            _pose = (Object.Position, Object.Rotation);
            World.Space.VolumesChanged();
        }
        if (!IsNoticed) return;
        var middle = Object.ToWorld(Center);
        if (Vector3.Distance(middle, _lookedFrom) >= _freeWay || _knownVolumes != World.Space.VolumesVersion) LookAround(middle);
    }

    protected override void OnEnabled() => World.Space.Add(this);

    /// <summary>Whoever is switched off has gone out, or doors would stay open.</summary>
    protected override void OnDisabled()
    {
        World.Space.Remove(this);
        while (_touched.Count > 0) Leave(this, _touched[^1]);
        _knownVolumes = 0;
    }

    private Vector3 Half => Size * Object.Scale / 2;

    private Vector3 Inside(Vector3 point) =>
        Vector3.Transform(point - Object.ToWorld(Center), Quaternion.Inverse(Object.Rotation));

    /// <summary>Also finds out how far it can go before anything can change, so that walkers in the open cost nothing.</summary>
    private void LookAround(Vector3 middle)
    {
        _freeWay = float.PositiveInfinity;
        _knownVolumes = World.Space.VolumesVersion;
        _lookedFrom = middle;
        foreach (var volume in World.Space.Volumes)
        {
            var distance = volume.DistanceTo(middle);
            _freeWay = Math.Min(_freeWay, Math.Abs(distance));
            var isInside = distance <= 0 && volume.IsLive;
            if (isInside == _touched.Contains(volume)) continue;
            if (isInside) Meet(this, volume); else Leave(this, volume);
            if (!IsLive) return;
        }
    }

    private static void Meet(Collider one, Collider other)
    {
        one._touched.Add(other);
        other._touched.Add(one);
        Tell(one, other, begins: true);
        Tell(other, one, begins: true);
    }

    private static void Leave(Collider one, Collider other)
    {
        one._touched.Remove(other);
        other._touched.Remove(one);
        Tell(one, other, begins: false);
        Tell(other, one, begins: false);
    }

    private static void Tell(Collider listener, Collider other, bool begins)
    {
        for (var i = 0; i < listener.Object.Components.Count; i++)
        {
            if (listener.Object.Components[i] is not ITouched component) continue;
            try
            {
                if (begins) component.OnTouchBegins(other); else component.OnTouchEnds(other);
            }
            catch (Exception exception) { listener.World.Failed(listener, exception); }
        }
    }
}
