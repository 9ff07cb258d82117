namespace Torvane.Pax.GameUi;

/// <summary>Something can be built or raised, and a team is free.</summary>
public sealed class BuildingsButtonAlertCalculator(UIZonesAdapter zones) : ButtonAlertCalculator, IAlertsCalculator
{
    public string Icon => "arrow-up";

    protected override int Count() => zones.GetBuildingCategoryAlerts();
}

public sealed class BuildingCategoryButtonAlertCalculator(UIZonesAdapter zones, string category) : ButtonAlertCalculator
{
    protected override int Count() => zones.GetBuildingCategoryAlerts(category);
}
