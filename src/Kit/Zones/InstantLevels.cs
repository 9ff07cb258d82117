namespace Torvane.Zones;

/// <summary>Levels for a city that needs no builders.</summary>
public static class InstantLevels
{
    /// <summary>One more at once, also above the last one. Only its view hears of it.</summary>
    public static void LevelUpInstantly(this ZoneController zone)
    {
        zone.model.level++;
        zone.baseView?.ShowLevel(zone.model.level);
        zone.Slots.RefreshSlots();
    }
}
