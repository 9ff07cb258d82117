using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>What guests are given in an area.</summary>
public enum eSlotZoneType { UNKNOWN, FOOD, TOYS, BATH }

public sealed partial class UIZonesAdapter
{
    public eSlotZoneType GetShelterZoneType(BaseRoomController zone)
    {
        if (Enum.TryParse<eSlotZoneType>(zone.DocumentId, out var type)) return type;
        world.Log.Error($"#UI ZONES ADAPTER# Type {zone.DocumentId} doesn't exist");
        return eSlotZoneType.UNKNOWN;
    }

    /// <summary>A robot sends guests there by itself.</summary>
    public bool HasAutoManagerForZone(eSlotZoneType type) => managers.HasManager($"AUTO_{type}");
}
