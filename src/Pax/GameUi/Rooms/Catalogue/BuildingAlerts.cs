namespace Torvane.Pax.GameUi;

/// <summary>Shows the badge of the button "Rooms" while the player can build or upgrade a room and a team of builders is free.</summary>
public sealed class BuildingsButtonAlertCalculator(UIZonesAdapter zones) : ButtonAlertCalculator, IAlertsCalculator
{
    public string Icon => "arrow-up";

    protected override int Count() => zones.GetBuildingCategoryAlerts();
}
