using System.Text.RegularExpressions;
using Pax.Engine;
using Raylib_cs;

namespace Pax.Desktop;

/// <summary>Compiles the shaders of materials, each when it is first used.</summary>
internal sealed partial class MaterialShaders(World world) : IDisposable
{
    private readonly Dictionary<string, Ready?> _shaders = [];

    /// <summary>Returns the material's shader with the material's values set, or null if the shader is missing or doesn't compile.</summary>
    public ShaderProgram? FindAndSetValues(ShaderMaterial material)
    {
        if (!_shaders.TryGetValue(material.File, out var shader)) _shaders[material.File] = shader = Load(material);
        if (shader is null) return null;
        // Sets all values, since another material may have used the same shader before.
        foreach (var (name, type) in shader.Values)
            shader.Program.Set(name, material.Values.TryGetValue(name, out var own) ? own : world.Shaders.Values.GetValueOrDefault(name), type);
        return shader.Program;
    }

    public void Dispose()
    {
        foreach (var shader in _shaders.Values) shader?.Program.Dispose();
    }

    private Ready? Load(ShaderMaterial material)
    {
        if (material.Text is null) return null;
        var program = new ShaderProgram(CanvasRenderer.VertexShader, $$"""
            #version 330
            in vec2 at; in vec4 tint; out vec4 color;
            uniform sampler2D picture; uniform vec4 spot; uniform float grey; uniform float light;
            vec4 seen(vec2 place) { return texture(picture, spot.xy + clamp(place, 0.0, 1.0) * spot.zw) * tint; }
            #line 1
            {{material.Text}}
            void main() {
                color = draw((at - spot.xy) / spot.zw);
                {{CanvasRenderer.Finishing}}
            }
            """);
        if (!program.IsBroken) return new Ready(program, [.. Value().Matches(material.Text).Select(ReadUniform)]);
        world.Log.Error($"The shader {material.File} doesn't compile: Raylib has printed the line above");
        return null;
    }

    private static (string Name, ShaderUniformDataType Type) ReadUniform(Match value) => (value.Groups[2].Value, value.Groups[1].Value switch
    {
        "float" => ShaderUniformDataType.Float,
        "vec2" => ShaderUniformDataType.Vec2,
        "vec3" => ShaderUniformDataType.Vec3,
        _ => ShaderUniformDataType.Vec4,
    });

    [GeneratedRegex(@"\buniform\s+(float|vec[234])\s+(\w+)")]
    private static partial Regex Value();

    private sealed record Ready(ShaderProgram Program, (string Name, ShaderUniformDataType Type)[] Values);
}
