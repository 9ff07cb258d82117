using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>A triangle of an object in the city.</summary>
/// <param name="Facing">Its normal, of length 1.</param>
internal readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C, Vector3 Facing, uint Color, SceneObject Thing)
{
    public Vector3 Middle => (A + B + C) / 3;
}

/// <summary>All surfaces that face a world's camera, sorted into cells of one square metre of ground.</summary>
internal sealed class CitySurfaces
{
    private const float HighestThing = 6;

    private readonly Dictionary<(int X, int Z), List<(float Height, int Triangle)>> _cells = [];
    private readonly List<Triangle> _triangles = [];
    private readonly Vector3 _toCamera;

    public CitySurfaces(World world)
    {
        _toCamera = -world.MainCamera!.Object.Forward;
        foreach (var model in world.Stage.Models)
            if (model.Mesh is { } mesh) Add(mesh, model.Object.Matrix, model.Object);
        foreach (var figure in world.Stage.Figures)
        {
            var parts = figure.Body!.Parts;
            var places = new Matrix4x4[parts.Length];
            figure.PlaceParts(places);
            for (var i = 0; i < parts.Length; i++) Add(parts[i].Mesh, places[i], figure.Object);
        }
    }

    public IReadOnlyList<Triangle> Triangles => _triangles;

    /// <summary>
    /// The triangles over each cell, as indices of <see cref="Triangles"/> with the distance of their planes from the origin. A large
    /// triangle is in many cells.
    /// </summary>
    public IEnumerable<List<(float Height, int Triangle)>> Cells => _cells.Values;

    /// <summary>The name of an object after that of its room, such as "RECEPTION/DESK".</summary>
    public static string NameOf(SceneObject thing)
    {
        var piece = thing.Name is Interior.Built or Interior.Before ? thing.Parent! : thing;
        return piece.GetAbove<CityZone>() is { } zone ? $"{zone.Name}/{piece.Name}" : piece.Name;
    }

    /// <summary>Whether a surface lies between this point and the camera.</summary>
    /// <param name="by">Selects the objects whose surfaces count. Null selects all.</param>
    public bool IsCovered(Vector3 point, Predicate<SceneObject>? by = null)
    {
        const float start = 0.003f;
        var end = point + _toCamera * Math.Max(0, (HighestThing - point.Y) / _toCamera.Y);
        point += _toCamera * start;
        foreach (var cell in CellsOf(Vector3.Min(point, end), Vector3.Max(point, end)))
        {
            if (!_cells.TryGetValue(cell, out var triangles)) continue;
            foreach (var (_, i) in triangles)
            {
                if (!Covers(_triangles[i], point)) continue;
                if (by is null || by(_triangles[i].Thing)) return true;
            }
        }
        return false;
    }

    private void Add(Mesh mesh, in Matrix4x4 place, SceneObject thing)
    {
        var corners = new Vector3[mesh.Vertices.Length];
        for (var i = 0; i < corners.Length; i++) corners[i] = Vector3.Transform(mesh.Vertices[i].Position, place);
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var a = corners[mesh.Indices[i]];
            var b = corners[mesh.Indices[i + 1]];
            var c = corners[mesh.Indices[i + 2]];
            var facing = Vector3.Cross(b - a, c - a);
            if (Vector3.Dot(facing, _toCamera) <= 1e-6f) continue;
            facing = Vector3.Normalize(facing);
            var height = Vector3.Dot(a, facing);
            foreach (var cell in CellsOf(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c))))
            {
                if (!_cells.TryGetValue(cell, out var known)) _cells[cell] = known = [];
                known.Add((height, _triangles.Count));
            }
            _triangles.Add(new Triangle(a, b, c, facing, mesh.Vertices[mesh.Indices[i]].Rgba, thing));
        }
    }

    private static IEnumerable<(int, int)> CellsOf(Vector3 min, Vector3 max)
    {
        for (var x = (int)MathF.Floor(min.X); x <= max.X; x++)
            for (var z = (int)MathF.Floor(min.Z); z <= max.Z; z++) yield return (x, z);
    }

    /// <summary>Whether the straight line from this point to the camera goes through the triangle.</summary>
    private bool Covers(in Triangle triangle, Vector3 point)
    {
        var distance = Vector3.Dot(triangle.A - point, triangle.Facing) / Vector3.Dot(_toCamera, triangle.Facing);
        if (distance <= 0) return false;
        var pointInPlane = point + _toCamera * distance;
        return IsLeft(triangle.A, triangle.B, triangle.Facing) && IsLeft(triangle.B, triangle.C, triangle.Facing)
            && IsLeft(triangle.C, triangle.A, triangle.Facing);

        bool IsLeft(Vector3 from, Vector3 to, Vector3 facing) => Vector3.Dot(Vector3.Cross(facing, to - from), pointInPlane - from) >= 0;
    }
}
