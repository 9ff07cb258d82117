namespace Torvane.Pax.Game;

/// <summary>
/// Saves and loads all rooms. The city creates the rooms; this service only gives them back their level, work and stock, beginning with
/// sub-rooms, such as a reception's desks, before the rooms that contain them.
/// </summary>
public sealed class PaxZonesSystemPersistentService(IZonesSystem zones)
{
    public Dictionary<string, PaxZonePersistentModel> GeneratePersistentData()
    {
        var records = new Dictionary<string, PaxZonePersistentModel>();
        foreach (var zone in SavedZones())
            if ((zone.IsBuilt || zone.Build.IsBuilding) && zone.Save() is PaxZonePersistentModel record)
                records[zone.model.id] = record;
        return records;
    }

    public void LoadPersistentData(Dictionary<string, PaxZonePersistentModel?> records)
    {
        foreach (var zone in SavedZones())
        {
            if (records.GetValueOrDefault(zone.model.id) is { } record)
            {
                KeepBuildUnfinished(zone, record);
                zone.Load(record);
            }
            else if (zone is BaseRoomController { IsBuilt: true } room) room.LoadInitialImprovements();
        }
    }

    /// <summary>
    /// If the tables now give a running build less time than has already passed, sets it to just before its end, so that it finishes when play
    /// begins. During the loading, the room doesn't have its furniture yet, and nobody would be told.
    /// </summary>
    private static void KeepBuildUnfinished(PaxZoneController zone, PaxZonePersistentModel record)
    {
        if (record.buildJob is { } build && build.timeElapsed < build.duration)
            build.timeElapsed = Math.Min(build.timeElapsed, MathF.BitDecrement(zone.model.GetBuildDuration(record.level + 1)));
    }

    /// <summary>Loads what needs the staff and the clients, which are loaded after the rooms, and shows each room at its level.</summary>
    public void PostLoad(Dictionary<string, PaxZonePersistentModel?> records)
    {
        foreach (var zone in SavedZones())
        {
            if (records.GetValueOrDefault(zone.model.id) is { } record) zone.PostLoad(record);
            zone.ShowViewCurrentLevel();
        }
    }

    private IEnumerable<PaxZoneController> SavedZones() =>
        zones.Find<PaxZoneController>(zone => !zone.model.isTemporary).OrderBy(zone => zone.Hierarchy.ParentZone is null);
}
