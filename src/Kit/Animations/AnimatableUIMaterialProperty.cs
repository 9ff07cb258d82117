using System.Numerics;
using Pax.Engine;

namespace Torvane.Oro.Game.Utils;

/// <summary>
/// Sets one value in the shader material of the <see cref="Picture"/> on the same object in each frame, so that animation clips can change it.
/// </summary>
public sealed class AnimatableUIMaterialProperty : Component, ILateFrame
{
    private Picture? _renderer;

    public string PropertyName { get; set; } = "";
    public float Value { get; set; }

    public void OnLateFrame(float seconds)
    {
        _renderer ??= Object.Get<Picture>();
        if (_renderer?.Material is { } material) material.Values[PropertyName] = new Vector4(Value);
    }
}
