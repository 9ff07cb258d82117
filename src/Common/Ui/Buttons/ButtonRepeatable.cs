using Pax.Engine;

namespace Torvane.UI;

/// <summary>A button that clicks repeatedly while it is held down, faster and faster.</summary>
public class ButtonRepeatable : ButtonBase, IFrame
{
    private const float _secondClickDelay = 0.5f;
    private const float _startClicksDelay = 0.2f;
    private const float _finalClicksDelay = 0.05f;
    private const int _clicksForFinalDelay = 25;
    private const float _clickFxMinDelay = 0.07f;

    private double _timeLastClickFx;
    private long _pressFrame;

    /// <summary>Number of clicks since the button was pressed.</summary>
    public int ClicksCount { get; private set; }

    /// <summary>Seconds until the next click, if the button has clicked this many times since it was pressed.</summary>
    public static float DelayAfter(int clicks) => clicks switch
    {
        1 => _secondClickDelay,
        <= 2 => _startClicksDelay, // For 0 clicks, this is the delay after the last click of an earlier press.
        _ => _startClicksDelay + (_finalClicksDelay - _startClicksDelay) * Math.Min((float)clicks / _clicksForFinalDelay, 1),
    };

    public void OnFrame(float seconds)
    {
        if (!IsPressedDown) return;
        if (!Interactable) ReleaseClick();
        else ClickIfDue();
    }

    private void ClickIfDue()
    {
        if (!IsPointerInside || World.Clock.Time < TimeLastClick + DelayAfter(ClicksCount)) return;
        ClicksCount++;
        OnClickDetected();
    }

    protected override void StartClick()
    {
        base.StartClick();
        ClicksCount = 0;
        _timeLastClickFx = 0;
        _pressFrame = World.Clock.Frame;
    }

    protected override void ReleaseClick()
    {
        IsPressedDown = false;
        // The clicks have come in OnFrame. A press that ends in its first frame hasn't had one yet.
        var endsInFrameOfPress = World.Clock.Frame == _pressFrame;
        if (endsInFrameOfPress) ClickIfDue();
        ShowClickReleasedAnimation(PressSeconds);
    }

    protected override void ShowClickAnimation()
    {
        World.Tweens.Kill(Object);
        Object.ScaleTo(0.95f, Math.Min(DelayAfter(ClicksCount), _startClicksDelay)).Ease(Ease.Flash(2));
        if (World.Clock.Time - _timeLastClickFx < _clickFxMinDelay) return;
        ShowClickFxFeedback();
        _timeLastClickFx = World.Clock.Time;
    }
}
