using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Applies the bonuses of furniture to its room, and builds the parts of the room that furniture brings.</summary>
public sealed class ImprovementApplicator(World world, IZonesSystem zones)
{
    /// <summary>
    /// Gives the room the furniture's bonus at its present level, in place of its earlier bonus. Also builds the parts of the room that this level
    /// brings.
    /// </summary>
    public void ApplyImprovement(ImprovementModel improvement, string zoneId)
    {
        var row = improvement.staticModel;
        var type = BonusNames.Parse(row.statisticId);
        if (type == eBonusType.UNKNOWN)
        {
            world.Log.Error($"could not find bonus with id = {row.statisticId}");
            return;
        }
        // Furniture of the shop that names a document belongs to the stand that sells it, and its first level builds that stand.
        var isForStand = zoneId == PaxZonesConstants.SHOP_ID && row.extraData != "";
        var zone = isForStand ? FindStand(row.extraData) : zones.Find(zoneId);
        if (isForStand && zone is not null && improvement.Level > 0) BuildIfMissing(zone);
        if (zone is not IPaxImprovementZone room) return;
        room.StatsController.GetStat(type).Set(improvement, improvement.Bonus);
        if (type is eBonusType.BUILD_ZONE or eBonusType.BUILD_ZONE_B)
            BuildParts(zone, count: (int)MathF.Round(room.StatsController.Total(type)), zoneType: row.extraData);
        room.OnBonusChanged(type);
    }

    private ZoneController? FindStand(string documentId)
    {
        var stand = zones.Find(PaxZonesConstants.SHOP_ID)?.Hierarchy.FindFirst<ZoneController>(
            child => (child.model.template as PaxZoneStaticModel)?.documentId == documentId);
        if (stand is null) world.Log.Error($"could not find any shelf for documentId = {documentId}");
        return stand;
    }

    /// <summary>Builds parts of a room, in the order of their ids, until this number of them is built.</summary>
    /// <param name="zoneType">Only parts of this type; empty for all.</param>
    private static void BuildParts(ZoneController room, int count, string zoneType)
    {
        var parts = room.Hierarchy.Find(part => zoneType == "" || part.model.template.zoneType == zoneType);
        foreach (var part in parts.OrderBy(part => part.model.id, StringComparer.Ordinal).Take(count)) BuildIfMissing(part);
    }

    private static void BuildIfMissing(ZoneController zone)
    {
        if (zone.model.level == ZoneModel.NOT_BUILT_LEVEL && !zone.Build.IsBuilding) zone.Build.LevelUp();
    }
}
