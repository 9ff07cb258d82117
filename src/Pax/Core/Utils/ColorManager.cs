using Pax.Engine;

namespace Torvane.Core.Game.Utils;

public interface IColorLibrary
{
    bool HasColor(string key);

    /// <summary>White, and a logged error, for a key that nobody knows.</summary>
    Color GetAssociatedColor(string key);
    bool TryGetAssociatedColor(string key, out Color color);
}

/// <summary>Colours that a feature brings along, by name.</summary>
public sealed class ColorLibrary : Dictionary<string, Color>;

/// <summary>All libraries as one; the first that knows a key decides.</summary>
public sealed class ColorManager : IColorLibrary
{
    private readonly Dictionary<string, Color> _colors = [];
    private readonly World _world;

    public ColorManager(IEnumerable<ColorLibrary> libraries, World world)
    {
        _world = world;
        foreach (var (key, color) in libraries.SelectMany(library => library)) _colors.TryAdd(key, color);
    }

    public bool HasColor(string key) => _colors.ContainsKey(key);

    public Color GetAssociatedColor(string key)
    {
        if (!TryGetAssociatedColor(key, out var color)) _world.Log.Error($"could not find color with key {key}");
        return color;
    }

    public bool TryGetAssociatedColor(string key, out Color color)
    {
        if (_colors.TryGetValue(key, out color)) return true;
        color = Color.White;
        return false;
    }
}
