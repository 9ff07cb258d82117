namespace Torvane.Pax.Game;

/// <summary>
/// What stands in the city, as it is saved. Zones are not made from the save: they are there once the city is, and get their
/// level, work and stock back, parts before the rooms that hold them.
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
            if (records.GetValueOrDefault(zone.model.id) is { } record)
            {
                KeepBuilding(zone, record);
                zone.Load(record);
            }
            else if (zone is BaseRoomController { IsBuilt: true } room) room.LoadInitialImprovements();
    }

    /// <summary>
    /// A build that takes less time today than it has lasted ends once the game plays: now the room hasn't got its furniture back, and
    /// nobody would hear of it.
    /// </summary>
    private static void KeepBuilding(PaxZoneController zone, PaxZonePersistentModel record)
    {
        if (record.buildJob is { } build && build.timeElapsed < build.duration)
            build.timeElapsed = Math.Min(build.timeElapsed, MathF.BitDecrement(zone.model.GetBuildDuration(record.level + 1)));
    }

    /// <summary>Gives back what needs staff and clients to be there, and shows each zone as it is.</summary>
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
