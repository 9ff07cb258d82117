using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Leads to what is in the way. It is told how often players see it, and how often they follow.</summary>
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
