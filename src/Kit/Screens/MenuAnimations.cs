using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game.UI.Menus.Animation;

/// <summary>The page fades.</summary>
public sealed class BaseSubMenuAnimation : MenuAnimation
{
    public Group Content { get; set; } = null!;

    public override Sequence Show() => Content.FadeIn(Theme.FadeSeconds);
    public override Sequence Hide() => Content.FadeOut(Theme.FadeSeconds);
}

/// <summary>The menu springs up from nothing, over a ground that fades.</summary>
public sealed class ShowUpMenuAnimation : MenuAnimation
{
    public Group Background { get; set; } = null!;
    public Group Content { get; set; } = null!;

    public override Sequence Show() => Content.BouncyScaleIn(Theme.Bounciness, Theme.FadeSeconds)
        .Insert(0, Content.FadeIn(Theme.FadeSeconds)).Insert(0, Background.FadeIn(Theme.FadeSeconds));

    public override Sequence Hide() => Content.BouncyScaleOut(Theme.Bounciness, Theme.FadeSeconds)
        .Insert(0, Content.FadeOut(Theme.FadeSeconds)).Insert(0, Background.FadeOut(Theme.FadeSeconds));
}

/// <summary>The menu comes from below, over a ground that fades. At first it is hidden.</summary>
public sealed class SlideBottomMenuAnimation : MenuAnimation
{
    private const float Way = 500;

    private float _startY;

    public Group Background { get; set; } = null!;
    public Group Content { get; set; } = null!;

    public override Sequence Show() => Content.AppearVertical(-Way, _startY, Theme.FadeSeconds)
        .Insert(0, Background.FadeIn(Theme.FadeSeconds));

    public override Sequence Hide() => Content.DisappearVertical(0, -Way, Theme.FadeSeconds)
        .Insert(0, Background.FadeOut(Theme.FadeSeconds));

    protected override void OnCreated()
    {
        _startY = Content.Object.Need<Area>().AnchoredPosition.Y;
        Hide().Complete();
    }
}
