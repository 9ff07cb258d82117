using System.Numerics;
using System.Runtime.InteropServices;

namespace Pax.Engine;

/// <summary>
/// A corner with its colour, where opacity below 1 makes it glow instead; which way the face looks that ends in it; the number
/// of the part that it belongs to; and how far the wind moves it, up to 255.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct MeshVertex(Vector3 Position, uint Rgba, uint Facing, byte Part, byte Sway, ushort Unused = 0)
{
    /// <summary>A direction as signed bytes x, y and z.</summary>
    public static uint Pack(Vector3 direction)
    {
        direction = Vector3.Round(direction * 127);
        return (byte)(sbyte)direction.X | (uint)(byte)(sbyte)direction.Y << 8 | (uint)(byte)(sbyte)direction.Z << 16;
    }

    public static Vector3 Unpack(uint facing) => new Vector3((sbyte)facing, (sbyte)(facing >> 8), (sbyte)(facing >> 16)) / 127;
}

/// <summary>What stands on the ground and keeps the sun off: a box, upright, turned about its middle, with round corners.</summary>
public readonly record struct ShadowBox(Vector2 Center, Vector2 Axis, Vector2 Half, float Round, float Bottom, float Top);

/// <summary>
/// Flat triangles, made once for a template and drawn for all of its copies. Its parts have names, so that a single copy can
/// show some of them differently.
/// </summary>
public sealed class Mesh(MeshVertex[] vertices, ushort[] indices, string[] parts, ShadowBox[] shadows, Func<Mesh>? coarse = null)
{
    private Mesh? _coarse;

    public MeshVertex[] Vertices { get; } = vertices;
    public ushort[] Indices { get; } = indices;

    /// <summary>The names of its materials.</summary>
    public IReadOnlyList<string> Parts { get; } = parts;
    public ShadowBox[] Shadows { get; } = shadows;

    public Vector3 Min { get; } = vertices.Aggregate(new Vector3(float.MaxValue), (min, v) => Vector3.Min(min, v.Position));
    public Vector3 Max { get; } = vertices.Aggregate(new Vector3(float.MinValue), (max, v) => Vector3.Max(max, v.Position));
    public Vector3 Center => (Min + Max) / 2;
    public float Radius => (Max - Min).Length() / 2;

    /// <summary>The same with fewer corners, for copies so far away that nobody sees them. Made when it is first needed.</summary>
    public Mesh Coarse => _coarse ??= coarse?.Invoke() ?? this;
}
