using System.Numerics;
using System.Runtime.InteropServices;
using Pax.Engine;
using Raylib_cs;
using Mesh = Pax.Engine.Mesh;

namespace Pax.Desktop;

/// <summary>Data of one instance of a mesh: its transform, a colour that covers its own, and a bit mask of its visible parts.</summary>
[StructLayout(LayoutKind.Sequential)]
internal readonly record struct MeshCopy(Vector4 ToX, Vector4 ToY, Vector4 ToZ, Vector4 Cover, float ShownParts)
{
    public const float AllParts = 0xFFFFFF;

    public static MeshCopy At(in Matrix4x4 m, Vector4 cover, float shownParts) => new(
        new Vector4(m.M11, m.M21, m.M31, m.M41), new Vector4(m.M12, m.M22, m.M32, m.M42), new Vector4(m.M13, m.M23, m.M33, m.M43),
            cover, shownParts);
}

/// <summary>Which faces of a mesh to draw. Those that lie on the ground need another shader, which draws shadows on them.</summary>
internal enum Faces { All, Standing, Ground }

/// <summary>A mesh on the graphics card, and its instances in the current frame.</summary>
internal sealed unsafe class MeshBatch : IDisposable
{
    private const int Float = 0x1406, Byte = 0x1401, SignedByte = 0x1400;
    private const uint FirstOfCopy = 3, Facing = 8;

    private readonly uint _array, _vertices, _indices;
    private readonly int _indexCount, _standingIndices;
    private MeshCopy[] _copies = new MeshCopy[4];

    public MeshBatch(Mesh mesh)
    {
        var indices = SortStandingFacesFirst(mesh, out _standingIndices);
        _indexCount = indices.Length;
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        fixed (MeshVertex* first = mesh.Vertices)
            _vertices = Rlgl.LoadVertexBuffer(first, mesh.Vertices.Length * sizeof(MeshVertex), false);
        fixed (ushort* first = indices) _indices = Rlgl.LoadVertexBufferElement(first, indices.Length * sizeof(ushort), false);
        Rlgl.SetVertexAttribute(0, 3, Float, false, sizeof(MeshVertex), 0);
        Rlgl.SetVertexAttribute(1, 4, Byte, true, sizeof(MeshVertex), 12);
        Rlgl.SetVertexAttribute(2, 2, Byte, false, sizeof(MeshVertex), 20);
        Rlgl.SetVertexAttribute(Facing, 3, SignedByte, false, sizeof(MeshVertex), 16);
        for (uint i = 0; i <= Facing; i++) Rlgl.EnableVertexAttribute(i);
        for (var i = FirstOfCopy; i < FirstOfCopy + 5; i++) Rlgl.SetVertexAttributeDivisor(i, 1);
        Rlgl.DisableVertexArray();
    }

    public int Copies { get; private set; }
    public long LastFrame { get; private set; }

    public void Add(in MeshCopy copy, long frame)
    {
        if (frame != LastFrame) Copies = 0;
        LastFrame = frame;
        if (Copies == _copies.Length) Array.Resize(ref _copies, Copies * 2);
        _copies[Copies++] = copy;
    }

    public void CopyTo(Span<MeshCopy> all) => _copies.AsSpan(0, Copies).CopyTo(all);

    /// <summary>Draws all instances in one call, and returns the number of triangles.</summary>
    /// <param name="copyBuffer">The buffer that holds the instances of all meshes.</param>
    /// <param name="firstCopy">Index of this mesh's first instance in that buffer.</param>
    public int Draw(uint copyBuffer, int firstCopy, Faces faces)
    {
        var (from, to) = faces switch
        {
            Faces.Standing => (0, _standingIndices),
            Faces.Ground => (_standingIndices, _indexCount),
            _ => (0, _indexCount),
        };
        if (from == to) return 0;
        Rlgl.EnableVertexArray(_array);
        Rlgl.EnableVertexBuffer(copyBuffer);
        for (var i = 0; i < 4; i++)
            Rlgl.SetVertexAttribute(FirstOfCopy + (uint)i, 4, Float, false, sizeof(MeshCopy),
                firstCopy * sizeof(MeshCopy) + i * sizeof(Vector4));
        Rlgl.SetVertexAttribute(FirstOfCopy + 4, 1, Float, false, sizeof(MeshCopy), firstCopy * sizeof(MeshCopy) + 4 * sizeof(Vector4));
        Rlgl.DrawVertexArrayElementsInstanced(from, to - from, null, Copies);
        return (to - from) / 3 * Copies;
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(_array);
        Rlgl.UnloadVertexBuffer(_vertices);
        Rlgl.UnloadVertexBuffer(_indices);
    }

    /// <summary>Sorts the triangles so that those that lie on the ground come last.</summary>
    /// <param name="standingIndices">Number of indices before them.</param>
    private static ushort[] SortStandingFacesFirst(Mesh mesh, out int standingIndices)
    {
        var all = mesh.Indices;
        var sorted = new List<ushort>(all.Length);
        var ground = new List<ushort>();
        for (var i = 0; i < all.Length; i += 3)
            (IsGround(all[i], all[i + 1], all[i + 2]) ? ground : sorted).AddRange(all.AsSpan(i, 3));
        standingIndices = sorted.Count;
        return [.. sorted, .. ground];

        // The last corner holds the triangle's direction.
        bool IsGround(int a, int b, int c) => MeshVertex.Unpack(mesh.Vertices[c].Facing).Y > 0.85f
            && Math.Max(mesh.Vertices[a].Position.Y, Math.Max(mesh.Vertices[b].Position.Y, mesh.Vertices[c].Position.Y)) < 0.125f;
    }
}
