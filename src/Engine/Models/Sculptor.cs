using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// Makes a mesh from plain solid shapes. A shape stands on its y and is centred on its x and z, all in metres and within the
/// place that was entered last.
/// </summary>
public sealed class Sculptor
{
    private readonly List<MeshVertex> _vertices = [];
    private readonly List<ushort> _indices = [];
    private readonly List<string> _parts = ["body"];
    private readonly List<ShadowBox> _shadows = [];
    private Matrix4x4 _place = Matrix4x4.Identity;
    private byte _part;
    private bool _isCoarse;

    /// <summary>Whether the next shapes throw a shadow on the ground.</summary>
    public bool CastsShadow { get; set; } = true;

    /// <summary>How far the wind moves the next shapes, as leaves: 0 to 1.</summary>
    public double Sway { get; set; }

    /// <summary>
    /// Whether the next shapes have an underside. Most need none, since the camera looks down on them; what turns over does.
    /// </summary>
    public bool HasUnderside { get; set; }

    /// <summary>One mesh from a recipe.</summary>
    public static Mesh Make(Action<Sculptor> recipe) => Make(recipe, isCoarse: false);

    private static Mesh Make(Action<Sculptor> recipe, bool isCoarse)
    {
        var sculptor = new Sculptor { _isCoarse = isCoarse };
        recipe(sculptor);
        return new Mesh([.. sculptor._vertices], [.. sculptor._indices], [.. sculptor._parts], [.. sculptor._shadows],
            isCoarse ? null : () => Make(recipe, isCoarse: true));
    }

    /// <summary>The next shapes belong to the part of this name.</summary>
    public void Part(string name)
    {
        if (!_parts.Contains(name)) _parts.Add(name);
        _part = (byte)_parts.IndexOf(name);
    }

    /// <summary>Until the end of the scope, shapes are measured from here. Angles are degrees: turned left, tipped back, rolled.</summary>
    public Scope Place(double x, double y, double z, double turn = 0, double tip = 0, double roll = 0, double scale = 1)
    {
        var scope = new Scope(this, _place);
        _place = Matrix4x4.CreateScale((float)scale) * Matrix4x4.CreateRotationX(Radians(tip)) * Matrix4x4.CreateRotationZ(Radians(roll))
            * Matrix4x4.CreateRotationY(Radians(turn)) * Matrix4x4.CreateTranslation((float)x, (float)y, (float)z) * _place;
        return scope;
    }

    public readonly struct Scope(Sculptor sculptor, Matrix4x4 before) : IDisposable
    {
        public void Dispose() => sculptor._place = before;
    }

    /// <summary>A box whose edges are cut, so that they catch the light. The cut follows the size unless given; thin boxes have none.</summary>
    public void Box(double x, double y, double z, double width, double height, double depth, Color color, double cut = -1)
    {
        if (cut < 0) cut = Math.Min(0.035, Math.Min(width, Math.Min(height, depth)) * 0.22);
        if (cut < 0.012 || _isCoarse) cut = 0;
        var half = new Vector3((float)width, (float)height, (float)depth) / 2;
        var middle = new Vector3((float)x, (float)y + half.Y, (float)z);
        if (cut == 0) PlainBox(middle, half, color);
        else CutBox(middle, half, (float)cut, color);
        Shade(x, z, half.X, half.Z, 0, y, y + height);
    }

    /// <summary>A flat sign that looks along −z and stands on its y.</summary>
    public void Plate(double x, double y, double z, double width, double height, Color color)
    {
        var left = x - width / 2;
        var right = x + width / 2;
        var first = Corners(color,
            [Point(right, y, z), Point(left, y, z), Point(left, y + height, z), Point(right, y + height, z)]);
        Face(first, first + 1, first + 2, first + 3);
    }

    /// <summary>A flat piece of ground.</summary>
    public void Floor(double x, double z, double width, double depth, double y, Color color)
    {
        var first = Corners(color,
            [Point(x, y, z), Point(x, y, z + depth), Point(x + width, y, z + depth), Point(x + width, y, z)]);
        Face(first, first + 1, first + 2, first + 3);
    }

    /// <summary>A cylinder, or a cone when both ends differ.</summary>
    public void Cone(double x, double y, double z, double below, double above, double height, Color color, int sides = 10,
        double twist = 0)
    {
        Trunk(x, y, z, below, above, height, color, sides, twist);
        var wide = Math.Max(below, above) * 0.9;
        Shade(x, z, wide, wide, wide, y, y + height);
    }

    /// <summary>Four trunks, one on the other: round enough, and it gleams like cut stone.</summary>
    public void Ball(double x, double y, double z, double radius, double height, Color color, int sides = 8, double twist = 0)
    {
        (double Radius, double Height)[] rings = [(0.55, 0), (0.96, 0.28), (1, 0.48), (0.78, 0.75), (0.28, 1)];
        for (var i = 1; i < rings.Length; i++)
        {
            var from = rings[i - 1];
            var to = rings[i];
            Trunk(x, y + height * from.Height, z, radius * from.Radius, radius * to.Radius, height * (to.Height - from.Height),
                color, sides, twist, hasBottom: i == 1, hasTop: i == rings.Length - 1);
        }
        Shade(x, z, radius * 0.85, radius * 0.85, radius * 0.85, y + height * 0.15, y + height * 0.85);
    }

    /// <summary>A roof with its ridge along x; a ridge below 1 is shorter than the roof.</summary>
    public void Roof(double x, double y, double z, double width, double height, double depth, Color color, double ridge = 1)
    {
        var w = width / 2;
        var d = depth / 2;
        var r = width / 2 * ridge;
        var first = Corners(color,
        [
            Point(x - w, y, z + d), Point(x + w, y, z + d), Point(x + w, y, z - d), Point(x - w, y, z - d),
            Point(x - r, y + height, z), Point(x + r, y + height, z),
        ]);
        Face(first, first + 1, first + 5, first + 4);
        Face(first + 2, first + 3, first + 4, first + 5);
        Triangle(first + 1, first + 2, first + 5);
        Triangle(first + 3, first, first + 4);
        Shade(x, z, w, d / 2, 0, y, y + height);
    }

    private void Trunk(double x, double y, double z, double below, double above, double height, Color color, int sides,
        double twist, bool hasBottom = true, bool hasTop = true)
    {
        if (_isCoarse) sides = Math.Min(sides, 5);
        var ring = new Vector3[sides * 2];
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = Math.SinCos((i + twist) * Math.Tau / sides);
            ring[i] = Point(x + sin * below, y, z + cos * below);
            ring[i + sides] = Point(x + sin * above, y + height, z + cos * above);
        }
        var first = Corners(color, ring);
        for (var i = 0; i < sides; i++)
        {
            var next = (i + 1) % sides;
            Face(first + i, first + next, first + next + sides, first + i + sides);
        }
        for (var i = 2; i < sides; i++)
        {
            if (above > 0.002 && hasTop) Triangle(first + sides, first + sides + i - 1, first + sides + i);
            if (below > 0.002 && hasBottom && (HasUnderside || IsTurnedOver)) Triangle(first, first + i, first + i - 1);
        }
    }

    private void PlainBox(Vector3 middle, Vector3 half, Color color)
    {
        var corners = new Vector3[8];
        for (var i = 0; i < 8; i++) corners[i] = middle + half * Signs(i);
        var low = Corners(color, corners);
        for (var axis = 0; axis < 3; axis++)
        {
            var high = low + (1 << axis);
            var u = 1 << (axis + 1) % 3;
            var v = 1 << (axis + 2) % 3;
            if (axis != 1 || HasUnderside) Face(low, low + v, low + u + v, low + u);
            Face(high, high + u, high + u + v, high + v);
        }
    }

    /// <summary>
    /// Three points near each corner, one on each of its sides; sides, edges and corners lie between them. Without an underside
    /// the lower edges are not cut either.
    /// </summary>
    private void CutBox(Vector3 middle, Vector3 half, float cut, Color color)
    {
        var points = new Vector3[24];
        for (var corner = 0; corner < 8; corner++)
        {
            var inner = half - new Vector3(cut);
            if (!HasUnderside && (corner & 2) == 0) inner.Y = half.Y;
            points[corner * 3] = middle + new Vector3(half.X, inner.Y, inner.Z) * Signs(corner);
            points[corner * 3 + 1] = middle + new Vector3(inner.X, half.Y, inner.Z) * Signs(corner);
            points[corner * 3 + 2] = middle + new Vector3(inner.X, inner.Y, half.Z) * Signs(corner);
        }
        var first = Corners(color, points);
        int At(int corner, int side) => first + corner * 3 + side;
        for (var axis = 0; axis < 3; axis++)
        {
            var u = (axis + 1) % 3;
            var v = (axis + 2) % 3;
            var a = 1 << axis;
            var b = 1 << u;
            var c = 1 << v;
            var isLowU = !HasUnderside && u == 1;
            var isLowV = !HasUnderside && v == 1;
            if (axis != 1 || HasUnderside) Face(At(0, axis), At(c, axis), At(b + c, axis), At(b, axis));
            Face(At(a, axis), At(a + b, axis), At(a + b + c, axis), At(a + c, axis));
            if (!isLowU && !isLowV) Face(At(0, u), At(0, v), At(a, v), At(a, u));
            Face(At(b + c, u), At(b + c, v), At(a + b + c, v), At(a + b + c, u));
            if (!isLowV) Face(At(b, u), At(a + b, u), At(a + b, v), At(b, v));
            if (!isLowU) Face(At(c, u), At(a + c, u), At(a + c, v), At(c, v));
        }
        for (var corner = 0; corner < 8; corner++)
        {
            if (!HasUnderside && (corner & 2) == 0) continue;
            var isEven = BitOperations.PopCount((uint)corner) % 2 == 0;
            Triangle(At(corner, 0), At(corner, isEven ? 2 : 1), At(corner, isEven ? 1 : 2));
        }
    }

    private bool IsTurnedOver => _place.M22 < 0.7f * new Vector3(_place.M21, _place.M22, _place.M23).Length();

    private static Vector3 Signs(int corner) => new((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);

    private static Vector3 Point(double x, double y, double z) => new((float)x, (float)y, (float)z);

    private int Corners(Color color, ReadOnlySpan<Vector3> points)
    {
        var first = _vertices.Count;
        foreach (var point in points)
            _vertices.Add(new MeshVertex(Vector3.Transform(point, _place), color.Rgba, 0, _part, (byte)(Sway * 255)));
        return first;
    }

    private void Face(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>It is lit as its last corner says, so faces that look different ways each end in a corner of their own.</summary>
    private void Triangle(int a, int b, int c)
    {
        var from = _vertices[a].Position;
        var along = _vertices[b].Position;
        var aside = _vertices[c].Position;
        var facing = MeshVertex.Pack(Vector3.Normalize(Vector3.Cross(along - from, aside - from)));
        if (CanEnd(a, facing)) (a, b, c) = (b, c, a);
        else if (CanEnd(b, facing)) (a, b, c) = (c, a, b);
        else if (!CanEnd(c, facing))
        {
            _vertices.Add(_vertices[c]);
            c = _vertices.Count - 1;
        }
        _vertices[c] = _vertices[c] with { Facing = facing };
        _indices.AddRange([checked((ushort)a), checked((ushort)b), checked((ushort)c)]);
    }

    private bool CanEnd(int corner, uint facing) => _vertices[corner].Facing is var known && (known == 0 || known == facing);

    private void Shade(double x, double z, double halfWidth, double halfDepth, double round, double bottom, double top)
    {
        if (!CastsShadow || top - bottom < 0.05) return;
        var scale = new Vector3(_place.M11, _place.M12, _place.M13).Length();
        var axis = new Vector2(_place.M11, _place.M13);
        if (axis.Length() < 0.2f * scale) return;
        var foot = Vector3.Transform(Point(x, bottom, z), _place);
        _shadows.Add(new ShadowBox(new Vector2(foot.X, foot.Z), Vector2.Normalize(axis),
            new Vector2((float)halfWidth, (float)halfDepth) * scale, (float)round * scale, foot.Y, foot.Y + (float)(top - bottom) * scale));
    }

    private static float Radians(double degrees) => (float)(degrees * Math.PI / 180);
}
