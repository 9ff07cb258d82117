using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game.UI.Menus.Animation;

/// <summary>Fades a page of a menu in and out.</summary>
public sealed class BaseSubMenuAnimation : MenuAnimation
{
    public Group Content { get; set; } = null!;

    public override Sequence Show() => Content.FadeIn(Theme.FadeSeconds);
    public override Sequence Hide() => Content.FadeOut(Theme.FadeSeconds);
}

/// <summary>Lets a menu grow from nothing with a bounce, while its background fades in.</summary>
public sealed class ShowUpMenuAnimation : MenuAnimation
{
    public Group Background { get; set; } = null!;
    public Group Content { get; set; } = null!;

    public override Sequence Show() => Content.BouncyScaleIn(Theme.Bounciness, Theme.FadeSeconds)
        .Insert(0, Content.FadeIn(Theme.FadeSeconds)).Insert(0, Background.FadeIn(Theme.FadeSeconds));

    public override Sequence Hide() => Content.BouncyScaleOut(Theme.Bounciness, Theme.FadeSeconds)
        .Insert(0, Content.FadeOut(Theme.FadeSeconds)).Insert(0, Background.FadeOut(Theme.FadeSeconds));
}

/// <summary>Lets a menu slide in from below, while its background fades in. The menu is hidden when it is created.</summary>
public sealed class SlideBottomMenuAnimation : MenuAnimation
{
    private const float Distance = 500;

    private float _startY;

    public Group Background { get; set; } = null!;
    public Group Content { get; set; } = null!;

    public override Sequence Show() => Content.AppearVertical(-Distance, _startY, Theme.FadeSeconds)
        .Insert(0, Background.FadeIn(Theme.FadeSeconds));

    public override Sequence Hide() => Content.DisappearVertical(0, -Distance, Theme.FadeSeconds)
        .Insert(0, Background.FadeOut(Theme.FadeSeconds));

    protected override void OnCreated()
    {
        _startY = Content.Object.Need<Area>().AnchoredPosition.Y;
        Hide().Complete();
    }
}
