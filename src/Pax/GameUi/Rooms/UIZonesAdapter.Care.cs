using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>What an area of the shelter gives its guests.</summary>
public enum eSlotZoneType { UNKNOWN, FOOD, TOYS, BATH }

public sealed partial class UIZonesAdapter
{
    public eSlotZoneType GetShelterZoneType(BaseRoomController zone)
    {
        if (Enum.TryParse<eSlotZoneType>(zone.DocumentId, out var type)) return type;
        world.Log.Error($"#UI ZONES ADAPTER# Type {zone.DocumentId} doesn't exist");
        return eSlotZoneType.UNKNOWN;
    }

    /// <summary>Whether the player has the manager that sends guests to such an area by itself.</summary>
    public bool HasAutoManagerForZone(eSlotZoneType type) => managers.HasManager($"AUTO_{type}");
}
