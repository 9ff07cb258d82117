namespace Torvane.Pax.GameUi;

/// <summary>Something can be built or raised, and a team is free.</summary>
public sealed class BuildingsButtonAlertCalculator(UIZonesAdapter zones) : ButtonAlertCalculator, IAlertsCalculator
{
    public string Icon => "arrow-up";

    protected override int Count() => zones.GetBuildingCategoryAlerts();
}
