using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// Triangles with a colour each, made once for a template and drawn for all of its copies. Its parts are runs of triangles
/// with a material's name, so that a single copy can show some of them differently.
/// </summary>
public sealed record Mesh(Vector3[] Positions, Vector3[] Normals, Color[] Colors, MeshPart[] Parts);

public readonly record struct MeshPart(string Material, int First, int Count);
