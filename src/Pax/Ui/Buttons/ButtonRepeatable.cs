using Pax.Engine;

namespace Torvane.UI;

/// <summary>Clicks again and again while it is held, faster and faster.</summary>
public class ButtonRepeatable : ButtonBase, IFrame
{
    private const float _secondClickDelay = 0.5f;
    private const float _startClicksDelay = 0.2f;
    private const float _finalClicksDelay = 0.05f;
    private const int _clicksForFinalDelay = 25;
    private const float _clickFxMinDelay = 0.07f;

    private float _clickDelay;
    private double _timeLastClickFx;

    public int ClicksCount { get; private set; }

    public void OnFrame(float seconds)
    {
        if (!IsPressedDown) return;
        var delay = ClicksCount == 1 ? _secondClickDelay : _clickDelay;
        if (!Interactable) ReleaseClick();
        else if (IsPointerInside && World.Clock.Time >= TimeLastClick + delay) Repeat();
    }

    private void Repeat()
    {
        ClicksCount++;
        var share = ClicksCount <= 2 ? 0 : Math.Min((float)ClicksCount / _clicksForFinalDelay, 1);
        _clickDelay = _startClicksDelay + (_finalClicksDelay - _startClicksDelay) * share;
        OnClickDetected();
    }

    protected override void StartClick()
    {
        base.StartClick();
        (ClicksCount, _timeLastClickFx, _clickDelay) = (0, 0, _startClicksDelay);
    }

    /// <summary>The clicks came while it was held.</summary>
    protected override void ReleaseClick()
    {
        IsPressedDown = false;
        ShowClickReleasedAnimation(PressSeconds);
    }

    protected override void ShowClickAnimation()
    {
        World.Tweens.Kill(Object);
        Object.ScaleTo(0.95f, _clickDelay).Ease(Ease.Flash(2));
        if (World.Clock.Time - _timeLastClickFx < _clickFxMinDelay) return;
        ShowClickFxFeedback();
        _timeLastClickFx = World.Clock.Time;
    }
}
