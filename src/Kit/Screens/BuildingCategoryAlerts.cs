namespace Torvane.Pax.GameUi;

/// <summary>Badge of a category in the catalogue: 1 if a room of it can be built or upgraded now, otherwise 0.</summary>
public sealed class BuildingCategoryButtonAlertCalculator(UIZonesAdapter zones, string category) : ButtonAlertCalculator
{
    protected override int Count() => zones.GetBuildingCategoryAlerts(category);
}
