using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// Loads the shaders in `content/shaders`, which change how pictures are drawn. Each defines `vec4 draw(vec2 place)`, the colour at a
/// place from (0, 0), the picture's lower left corner, to (1, 1). `seen(place)` returns the picture's own colour at a place.
/// </summary>
public sealed class Shaders(World world)
{
    private readonly Dictionary<string, string?> _texts = [];

    /// <summary>Values of uniforms in all shaders, by name. A uniform with fewer than four numbers gets the first ones.</summary>
    public Dictionary<string, Vector4> Values { get; } = [];

    /// <summary>
    /// Creates a material with the shader of this name. Pictures that need different values need a material each. If there is no such shader, logs an
    /// error, and the material has no effect.
    /// </summary>
    public ShaderMaterial Make(string shader)
    {
        var file = $"shaders/{shader}.glsl";
        if (!_texts.TryGetValue(file, out var text))
        {
            _texts[file] = text = world.Content.ReadText(file);
            if (text is null) world.Log.Error($"There is no shader {file} in the content folder");
        }
        return new ShaderMaterial(file, text);
    }
}

/// <summary>A shader and its values, for one or more pictures. If the shader's text is null, they are drawn without one.</summary>
public sealed class ShaderMaterial(string file, string? text)
{
    public string File { get; } = file;
    public string? Text { get; } = text;

    /// <summary>Values of uniforms, by name. They replace those of <see cref="Shaders.Values"/>.</summary>
    public Dictionary<string, Vector4> Values { get; } = [];
}
