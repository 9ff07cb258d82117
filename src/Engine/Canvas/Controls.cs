namespace Pax.Engine;

/// <summary>A value from 0 to 1 along a bar, set by pressing or dragging anywhere on it.</summary>
public sealed class Slider : Component, IPointerDown, IDrag
{
    private float _value;
    private Area? _handle;
    private Picture? _fill;

    public event Action<float>? Changed;
    public bool IsInteractable { get; set; } = true;

    /// <summary>Stands at the value; its parent is as long as the bar.</summary>
    public Area? Handle { get => _handle; set { _handle = value; Show(); } }

    /// <summary>Is filled up to the value.</summary>
    public Picture? Fill { get => _fill; set { _fill = value; Show(); } }

    public float Value
    {
        get => _value;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (value == _value) return;
            _value = value;
            Show();
            if (Changed is not null) World.Log.Tell(Changed, listener => listener(value), Name);
        }
    }

    public void OnPointerDown(PointerEvent e) => Follow(e);
    public void OnDrag(PointerEvent e) => Follow(e);

    private void Follow(PointerEvent e)
    {
        if (!IsInteractable || Object.Area is not { Rect: { Width: > 0 } box } area) return;
        Value = (area.FromScreen(e.Position).X - box.X) / box.Width;
    }

    private void Show()
    {
        if (_fill is not null) _fill.Fill = _value;
        if (_handle is null) return;
        _handle.AnchorMin = _handle.AnchorMin with { X = _value };
        _handle.AnchorMax = _handle.AnchorMax with { X = _value };
    }
}

/// <summary>On or off; a click changes it.</summary>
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
