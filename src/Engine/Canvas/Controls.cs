namespace Pax.Engine;

/// <summary>A bar on which the player sets a value from 0 to 1, by a press or a drag.</summary>
public sealed class Slider : Component, IPointerDown, IDrag
{
    private float _value;
    private Area? _handle;
    private Picture? _fill;

    public event Action<float>? Changed;
    public bool IsInteractable { get; set; } = true;

    /// <summary>The part that the slider moves to the current value. Its parent has to be as wide as the bar.</summary>
    public Area? Handle { get => _handle; set { _handle = value; MoveFillAndHandle(); } }

    /// <summary>The coloured part of the bar, from its left end to the current value.</summary>
    public Picture? Fill { get => _fill; set { _fill = value; MoveFillAndHandle(); } }

    public float Value
    {
        get => _value;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (value == _value) return;
            _value = value;
            MoveFillAndHandle();
            if (Changed is not null) World.Log.Tell(Changed, listener => listener(value), Name);
        }
    }

    public void OnPointerDown(PointerEvent e) => SetFromPointer(e);
    public void OnDrag(PointerEvent e) => SetFromPointer(e);

    private void SetFromPointer(PointerEvent e)
    {
        if (!IsInteractable || Object.Area is not { } area) return;
        var bar = area.Rect;
        if (bar.Width <= 0) return;
        Value = (area.FromScreen(e.Position).X - bar.X) / bar.Width;
    }

    private void MoveFillAndHandle()
    {
        if (_fill is not null) _fill.Fill = _value;
        if (_handle is null) return;
        _handle.AnchorMin = _handle.AnchorMin with { X = _value };
        _handle.AnchorMax = _handle.AnchorMax with { X = _value };
    }
}

/// <summary>A control that is on or off. Each click changes its state.</summary>
public sealed class Switch : Component, IPointerClick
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
            if (Changed is not null) World.Log.Tell(Changed, listener => listener(value), Name);
        }
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable) IsOn = !IsOn;
    }
}
