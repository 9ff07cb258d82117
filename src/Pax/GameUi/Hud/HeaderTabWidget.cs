using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A counter with its number, which can count up to another one.</summary>
public sealed class HeaderTabWidget : Component
{
    private double? _value;
    private string _language = "";
    private int _all;
    private Tween? _tween;

    public Counter Counter { get; set; } = null!;

    /// <summary>How the number is written.</summary>
    public Func<double, string> Write { get; set; } = null!;

    /// <summary>What flies to it lands here.</summary>
    public Vector3 EffectTargetPosition => Counter.Icon.Object.Position;

    /// <summary>Shows the number at once.</summary>
    public void Show(double value)
    {
        _tween?.Kill();
        Set(value);
    }

    /// <summary>Shows how many of all are free, as "2/3".</summary>
    public void Show(int free, int all)
    {
        if (_value == free && _all == all) return;
        _value = free;
        _all = all;
        Counter.Text = $"{free}/{all}";
    }

    /// <summary>Counts from the number that is shown to another one.</summary>
    public Tween DOValue(double targetValue, float duration)
    {
        _tween?.Kill();
        Counter.Beat();
        var start = _value ?? 0;
        return _tween = World.Tweens.FromTo(this, 0,
            share => Set(share >= 1 ? targetValue : Math.Round(start + (targetValue - start) * share)), 1, duration);
    }

    /// <summary>Each language groups digits in its own way.</summary>
    private void Set(double value)
    {
        if (_value == value && _language == World.Texts.Language) return;
        _value = value;
        _language = World.Texts.Language;
        Counter.Text = Write(value);
    }
}
