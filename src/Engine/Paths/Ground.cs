using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// A rectangle of floor that people walk on. Its object stands at the back left corner. Where two lie side by side people pass
/// from one to the other, unless one of them has walls: then only through a <see cref="Doorway"/>.
/// </summary>
public sealed class Ground(float width, float depth, bool hasWalls = false) : Component
{
    public bool HasWalls => hasWalls;
    internal Box Area => Box.Of(Object, Vector3.Zero, new Vector3(width, 0, depth));

    protected override void OnEnabled() => World.Paths.Add(this);
    protected override void OnDisabled() => World.Paths.Remove(this);
}

/// <summary>An opening in the wall that its object stands on.</summary>
public sealed class Doorway : Component
{
    public float Width { get; set; } = 1.2f;

    protected override void OnEnabled() => World.Paths.Add(this);
    protected override void OnDisabled() => World.Paths.Remove(this);
}

/// <summary>People go round the model on its object, if there is a way.</summary>
public sealed class Obstacle : Component
{
    internal Box Area => Object.Get<Model>()?.Mesh is { } mesh ? Box.Of(Object, mesh.Min, mesh.Max) : default;

    protected override void OnEnabled() => World.Paths.Add(this);
    protected override void OnDisabled() => World.Paths.Remove(this);
}
