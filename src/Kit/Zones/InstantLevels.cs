namespace Torvane.Zones;

/// <summary>Upgrades zones without builders.</summary>
public static class InstantLevels
{
    /// <summary>Raises a zone by one level at once, even above its highest. Only its view and slots change: no listener is told.</summary>
    public static void LevelUpInstantly(this ZoneController zone)
    {
        zone.model.level++;
        zone.baseView?.ShowLevel(zone.model.level);
        zone.Slots.RefreshSlots();
    }
}
