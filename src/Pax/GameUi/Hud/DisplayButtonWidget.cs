using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Makes a button slide a panel into the window and out again. While the panel is open, any other click closes it, except during a guide.
/// </summary>
public sealed class DisplayButtonWidget : Component, IFrame
{
    private const float TransitionSeconds = 0.25f;

    private long _toggledInFrame;

    [Inject] private readonly ITutorialsSystem _tutorialsSystem = null!;

    public Component Panel { get; set; } = null!;
    public bool IsShown { get; private set; }

    public void Toggle()
    {
        _toggledInFrame = World.Clock.Frame;
        SetShownState(!IsShown);
    }

    public void SetShownState(bool isShown)
    {
        if (IsShown == isShown) return;
        IsShown = isShown;
        Object.Get<ButtonBase>()?.SetColorBackground(isShown ? Theme.Manila : Color.White);
        World.Tweens.Kill(this);
        Panel.Object.ActiveSelf = true;
        const float inside = 0, outside = 1;
        World.Tweens.FromTo(this, isShown ? outside : inside, MovePanel, isShown ? inside : outside, TransitionSeconds)
            .OnComplete(() => Panel.Object.ActiveSelf = IsShown);
    }

    public void OnFrame(float seconds)
    {
        if (World.Input.WentUp && _toggledInFrame != World.Clock.Frame && !_tutorialsSystem.IsAnyTutorialRunning) SetShownState(false);
    }

    /// <param name="shareOutside">
    /// 0: the panel is at its place. 1: it is completely outside the window, beyond the edge to which it is anchored.
    /// </param>
    private void MovePanel(float shareOutside)
    {
        var area = Panel.Object.Area!;
        var edge = area.AnchorMin.Y;
        // In heights of the panel: its own height, and the gap between the panel and the edge.
        var wayOut = 1 + MathF.Abs(area.AnchoredPosition.Y) / Math.Max(1, area.Rect.Height);
        var direction = 1 - 2 * edge; // A higher pivot places the panel lower.
        area.Pivot = area.Pivot with { Y = edge + shareOutside * wayOut * direction };
    }
}
