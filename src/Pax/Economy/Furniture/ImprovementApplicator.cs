using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Lets furniture act in its room.</summary>
public sealed class ImprovementApplicator(World world, IZonesSystem zones)
{
    /// <summary>Gives the room what the furniture brings at its present level, in place of what it gave before.</summary>
    public void ApplyImprovement(ImprovementModel improvement, string zoneId)
    {
        var row = improvement.staticModel;
        var type = BonusNames.Parse(row.statisticId);
        if (type == eBonusType.UNKNOWN) world.Log.Error($"could not find bonus with id = {row.statisticId}");
        else if (FindTarget(improvement, zoneId) is { } target)
        {
            target.StatsController.GetStat(type).Set(improvement, improvement.Bonus);
            if (type is eBonusType.BUILD_ZONE or eBonusType.BUILD_ZONE_B)
                BuildChildren((ZoneController)target, type, row.extraData);
            target.OnBonusChanged(type);
        }
    }

    /// <summary>The room; in the shop the stand for the paper that the piece names, which its first level builds.</summary>
    private IPaxImprovementZone? FindTarget(ImprovementModel improvement, string zoneId)
    {
        var room = zones.Find(zoneId);
        var paper = improvement.staticModel.extraData;
        if (zoneId != PaxZonesConstants.SHOP_ID || paper == "") return room as IPaxImprovementZone;
        var stand = room?.Hierarchy.FindFirst<ZoneController>(child => KindOf(child)?.documentId == paper);
        if (stand is null) world.Log.Error($"could not find any shelf for documentId = {paper}");
        else if (improvement.Level > 0) Build(stand);
        return stand as IPaxImprovementZone;
    }

    /// <summary>Builds as many of the room's parts as its furniture brings by now, in the order of their ids.</summary>
    private static void BuildChildren(ZoneController room, eBonusType type, string kind)
    {
        var count = (int)MathF.Round(((IPaxImprovementZone)room).StatsController.Total(type));
        var children = room.Hierarchy.Find(child => kind == "" || child.model.template.zoneType == kind);
        foreach (var child in children.OrderBy(child => child.model.id, StringComparer.Ordinal).Take(count)) Build(child);
    }

    private static void Build(ZoneController zone)
    {
        if (zone.model.level == ZoneModel.NOT_BUILT_LEVEL && !zone.Build.IsBuilding) zone.Build.LevelUp();
    }

    private static PaxZoneStaticModel? KindOf(ZoneController zone) => zone.model.template as PaxZoneStaticModel;
}
