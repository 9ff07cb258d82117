namespace Torvane.Zones;

/// <summary>Upgrades zones without builders.</summary>
public static class InstantLevels
{
    /// <summary>Raises a zone by one level at once, even above its highest level. Updates its view and slots, but calls no listener.</summary>
    public static void LevelUpInstantly(this ZoneController zone)
    {
        zone.model.level++;
        zone.baseView?.ShowLevel(zone.model.level);
        zone.Slots.RefreshSlots();
    }
}
