using System.Collections.Concurrent;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>The meshes of all things in the city. Each is made when it is first asked for, and shared by all that look alike.</summary>
public static class Stock
{
    private static readonly ConcurrentDictionary<(string, object?), Lazy<Mesh>> s_meshes = new();

    /// <param name="variant">What the recipe depends on, besides its name.</param>
    public static Mesh Get(string name, Action<Sculptor> recipe, object? variant = null) =>
        s_meshes.GetOrAdd((name, variant), _ => new Lazy<Mesh>(() => Sculptor.Make(recipe))).Value;
}
