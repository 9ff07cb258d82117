using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// Shows a part of its content, which moves by drag and wheel and glides on. It stays put when all of the content fits.
/// </summary>
public sealed class ScrollView : Component, IBeginDrag, IDrag, IEndDrag, IWheel
{
    public Area? Content { get; set; }
    public Area? Viewport { get; set; }
    public bool IsHorizontal { get; set; }
    public bool IsVertical { get; set; } = true;

    /// <summary>0 to 1; y is 1 at the top.</summary>
    public Vector2 Position { get; set; } = new(0, 1);

    public void OnBeginDrag(PointerEvent e) { }
    public void OnDrag(PointerEvent e) { }
    public void OnEndDrag(PointerEvent e) { }
    public void OnWheel(PointerEvent e) { }
}

/// <summary>A value from 0 to 1 along a bar; its handle can be dragged.</summary>
public sealed class Slider : Component
{
    private float _value;
    public event Action<float>? Changed;
    public float Value
    {
        get => _value;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (value == _value) return;
            _value = value;
            Changed?.Invoke(value);
        }
    }
}

/// <summary>On or off.</summary>
public sealed class Switch : Component
{
    private bool _isOn;
    public event Action<bool>? Changed;
    public bool IsInteractable { get; set; } = true;
    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (_isOn == value) return;
            _isOn = value;
            Changed?.Invoke(value);
        }
    }
}
