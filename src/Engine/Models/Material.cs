namespace Pax.Engine;

/// <summary>What a part of a single copy can wear instead of its own colours. It covers them as far as its opacity says.</summary>
public sealed record Material(string Name, Color Color)
{
    /// <summary>It keeps its own colours, and they get lighter by a share: as if some black were taken off them.</summary>
    public static Material Lighter(string name, float share) => new(name, Color.Black.Fade(-share));
}
