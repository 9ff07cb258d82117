using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Shows and hides a menu by the animation clips "Show" and "Hide". Without these clips, the menu appears and disappears at once.</summary>
public class CinematicMenuAnimation : MenuAnimation
{
    private const string SHOW_STATE_NAME = "Show", HIDE_STATE_NAME = "Hide";

    public override float ShowAnimationLength => SecondsOf(SHOW_STATE_NAME);

    public override Sequence Show() => Play(SHOW_STATE_NAME);
    public override Sequence Hide() => PlayHide().Append(() => Object.ActiveSelf = false);

    protected Sequence PlayHide() => Play(HIDE_STATE_NAME);

    private Sequence Play(string clip) => World.Tweens.Sequence(this).Append(() =>
    {
        Object.ActiveSelf = true;
        if (SecondsOf(clip) > 0) Object.Get<Animator>()!.Play(clip);
    }).Interval(SecondsOf(clip));

    private float SecondsOf(string clip) => Object.Get<Animator>()?.Clips.Find(clip)?.Seconds ?? 0;
}

/// <summary>Shows and hides a part of a menu by the animation clips "Show" and "Hide". The part stays active after "Hide".</summary>
public sealed class CinematicWidgetAnimation : CinematicMenuAnimation
{
    public override Sequence Hide() => PlayHide();
}
