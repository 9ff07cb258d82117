using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>The loading screen between two scenes. When it disappears, the logo fades out before the rest.</summary>
public sealed class PaxLoadingScreen : LoadingScreen
{
    private const float ShowSeconds = 0.2f, LogoSeconds = 0.2f, HideSeconds = 0.3f;

    protected override Sequence ShowInternal()
    {
        _logo.Color = _logo.Color with { A = 1 };
        return FadeIn(ShowSeconds);
    }

    protected override Sequence HideInternal() => World.Tweens.Sequence(Object)
        .Append(_logo.FadeTo(0, LogoSeconds)).Append(_canvasGroup.FadeOut(HideSeconds));
}
