using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// On a button: slides a panel in over the window's edge. Any tap after that one sends it away, unless a guide points into it.
/// </summary>
public sealed class DisplayButtonWidget : Component, IFrame
{
    private const float TransitionSeconds = 0.25f;

    private long _toggledAt;

    [Inject] private readonly ITutorialsSystem _tutorialsSystem = null!;

    public Component Panel { get; set; } = null!;
    public bool IsShown { get; private set; }

    public void Toggle()
    {
        _toggledAt = World.Clock.Frame;
        SetShownState(!IsShown);
    }

    public void SetShownState(bool isShown)
    {
        if (IsShown == isShown) return;
        IsShown = isShown;
        Object.Get<ButtonBase>()?.SetColorBackground(isShown ? Theme.Manila : Color.White);
        World.Tweens.Kill(this);
        Panel.Object.ActiveSelf = true;
        World.Tweens.FromTo(this, isShown ? 1 : 0, Slide, isShown ? 0 : 1, TransitionSeconds)
            .OnComplete(() => Panel.Object.ActiveSelf = IsShown);
    }

    public void OnFrame(float seconds)
    {
        if (World.Input.WentUp && _toggledAt != World.Clock.Frame && !_tutorialsSystem.IsAnyTutorialRunning) SetShownState(false);
    }

    /// <summary>From its place at 0 to beyond the edge that it hangs on.</summary>
    private void Slide(float away)
    {
        var area = Panel.Object.Area!;
        var edge = area.AnchorMin.Y;
        var heights = 1 + MathF.Abs(area.AnchoredPosition.Y) / Math.Max(1, area.Rect.Height);
        area.Pivot = area.Pivot with { Y = edge + away * heights * (1 - 2 * edge) };
    }
}
