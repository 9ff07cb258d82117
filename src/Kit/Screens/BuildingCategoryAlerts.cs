namespace Torvane.Pax.GameUi;

public sealed class BuildingCategoryButtonAlertCalculator(UIZonesAdapter zones, string category) : ButtonAlertCalculator
{
    protected override int Count() => zones.GetBuildingCategoryAlerts(category);
}
