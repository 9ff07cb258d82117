namespace Pax.Engine;

/// <summary>All models and figures of a world that are switched on: what a renderer shows.</summary>
public sealed class Stage
{
    public List<Model> Models { get; } = [];
    public List<Figure> Figures { get; } = [];
}
