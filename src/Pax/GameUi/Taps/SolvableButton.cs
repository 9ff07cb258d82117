using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A button that leads the player to an unmet requirement. Reports to analytics each time that it appears or is clicked.</summary>
public sealed class SolvableButton : ButtonBase
{
    private static readonly string[] s_categories = [AnalyticsConstants.CAT_SOLVE_BUTTON];

    [Inject] private readonly IPaxAnalyticsService _analytics = null!;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _analytics?.SendPaxEvent("SHOWN", s_categories);
    }

    protected override void OnClickDetected()
    {
        if (IsClick) _analytics.SendPaxEvent("CLICKED", s_categories);
        base.OnClickDetected();
    }
}
