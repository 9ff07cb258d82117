namespace Torvane.Pax.GameUi;

/// <summary>What shelter pets get in an area of the garden.</summary>
public enum eSlotZoneType { UNKNOWN, FOOD, TOYS, BATH }

public sealed partial class UIZonesAdapter
{
    public eSlotZoneType GetShelterZoneType(BaseRoomController zone)
    {
        if (Enum.TryParse<eSlotZoneType>(zone.DocumentId, out var type)) return type;
        world.Log.Error($"#UI ZONES ADAPTER# Type {zone.DocumentId} doesn't exist");
        return eSlotZoneType.UNKNOWN;
    }

    /// <summary>Whether the player has the manager who automatically sends shelter pets to areas of this type.</summary>
    public bool HasAutoManagerForZone(eSlotZoneType type) => managers.HasManager($"AUTO_{type}");
}
