namespace Pax.Engine;

/// <summary>Shows a mesh at its object's place.</summary>
public sealed class Model : Component
{
    public Mesh? Mesh { get; set; }
}
