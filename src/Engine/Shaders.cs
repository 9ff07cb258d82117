using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// The small shaders in `content/shaders`, through which pictures can be drawn. Each holds a function `vec4 draw(vec2 place)` that gives
/// the colour at a place, from (0, 0) at the picture's lower left to (1, 1); `seen(place)` is what the picture itself shows there.
/// </summary>
public sealed class Shaders(World world)
{
    private readonly Dictionary<string, string?> _texts = [];

    /// <summary>By name, for each shader that has a `uniform` of that name. Where it wants a single number, the first counts.</summary>
    public Dictionary<string, Vector4> Values { get; } = [];

    /// <summary>Each picture that shall have values of its own needs its own material.</summary>
    public ShaderMaterial Make(string shader)
    {
        var file = $"shaders/{shader}.glsl";
        if (!_texts.TryGetValue(file, out var text))
        {
            _texts[file] = text = world.Content.ReadText(file);
            if (text is null) world.Log.Error($"There is no {file}");
        }
        return new ShaderMaterial(file, text);
    }
}

/// <summary>How a picture is drawn. Without a text it is shown as it is.</summary>
public sealed class ShaderMaterial(string file, string? text)
{
    public string File { get; } = file;
    public string? Text { get; } = text;

    /// <summary>They go before those that all shaders are told.</summary>
    public Dictionary<string, Vector4> Values { get; } = [];
}
