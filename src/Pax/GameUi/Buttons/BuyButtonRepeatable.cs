using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Buys as soon as it is pressed, and again and again while it is held, until the money is gone.</summary>
public sealed class BuyButtonRepeatable : BuyButton
{
    /// <summary>How often the present press has bought.</summary>
    private int _clicks;

    public override void OnFrame(float seconds)
    {
        base.OnFrame(seconds);
        if (!World.Input.IsDown) _clicks = 0;
        if (!IsPressedDown) return;
        if (!Interactable) ReleaseClick();
        else if (World.Clock.Time >= TimeLastClick + ButtonRepeatable.DelayAfter(_clicks))
        {
            _clicks++;
            OnClickDetected();
        }
    }

    /// <summary>
    /// Ends a press that has bought something: there is something to read before the next purchase, which takes another press.
    /// </summary>
    public void LetGo()
    {
        if (IsPressedDown && _clicks > 0) ReleaseClick();
    }

    protected override void StartClick()
    {
        base.StartClick();
        _clicks = 0;
    }

    /// <summary>A tap too short for any frame still counts.</summary>
    protected override void ReleaseClick()
    {
        if (_clicks == 0)
        {
            base.ReleaseClick();
            return;
        }
        IsPressedDown = false;
        ShowClickReleasedAnimation(PressSeconds);
    }

    /// <summary>A guide may hold it back from its first purchase on, but that one counts.</summary>
    public override void ShakeHead()
    {
        if (_clicks == 0) base.ShakeHead();
    }

    /// <summary>Whoever has just spent all on it needn't be told that it is too dear.</summary>
    protected override void Refuse()
    {
        if (_clicks == 0) base.Refuse();
    }
}
