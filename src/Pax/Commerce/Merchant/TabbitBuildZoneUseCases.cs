using Pax.Engine;

namespace Torvane.Pax.Commerce;

/// <summary>Builds the merchant's stall in the city, at the first start of the game from the player's third day on.</summary>
public sealed class TabbitBuildZoneUseCases(IZonesSystem zones, TabbitService merchant, World world) : ITabbitBuildZoneService
{
    private const string ZoneId = "TABBIT";

    public bool ShouldBuildTabbitZone() => merchant.IsUnlocked() && GetTabbitZoneController() is { IsBuilt: false };

    public void BuildTabbitZone()
    {
        if (GetTabbitZoneController() is { IsBuilt: false } stall) stall.Build.LevelUp();
        else world.Log.Warning("Tabbit zone is already built!");
    }

    public ZoneController? GetTabbitZoneController() => zones.Find(ZoneId);
}
