using Torvane.Core.Game.Utils;

namespace Torvane.Pax.GameUi;

public sealed partial class UIZonesAdapter
{
    private const string ZONES_SHEET = "ZONES";

    public string GetZoneName(PaxZoneController zone) => NameOf(zone.model.template);
    public string GetZoneDescription(PaxZoneController zone) =>
        world.Texts.Get($"{zone.model.template.localizationKey}_DESC", ZONES_SHEET);
    public string GetZoneGroupName(string category) => world.Texts.Get($"UI_ZONE_CATEGORY_{category.ToUpperInvariant()}");
    public string GetZoneCurrentLevelLabel(PaxZoneController zone) => Format("UI_LEVEL_X", zone.model.level);
    public string GetZoneNextLevelLabel(PaxZoneController zone) => Format("UI_LEVEL_X", zone.model.level + 1);

    /// <summary>0 where there is only one of its kind.</summary>
    public int GetVisualIndex(PaxZoneController zone) => zone.model.template.visualIndex;

    // Names of pictures.
    public string GetZoneIcon(PaxZoneController zone) => zone.model.template.zoneIcon;
    public string GetHeaderIcon(PaxZoneController zone) => zone.model.template.headerIcon;
    public string GetZoneBuildIcon(PaxZoneController zone) => zone.model.template.buildIcon;
    public string GetZoneBuildIconSmall(PaxZoneController zone) => zone.model.template.buildIconSmall;

    /// <summary>What the furniture of the next level is worth, in the figure that tells most, and what it costs; empty if it adds to none.</summary>
    public string GetNextLevelGain(BaseRoomController room) => GetZoneStats(room).Find(stat => stat.nextLevel != "") is { } stat
        ? Format("UI_UPGRADE_BRINGS", $"<sprite name={stat.iconName}>\u00A0{stat.nextLevel} {stat.title}",
            $"<sprite name=money>\u00A0{Math.Ceiling(room.Improvements.PriceOfNextLevel).ToMoney(world.Texts)}") : "";

    /// <summary>What has to come before the next level, in sentences or in a few words; empty when nothing does.</summary>
    public string GetZoneDependencyTextLong(PaxZoneController zone) => GetZoneDependencyText(zone, "LONG");
    public string GetZoneDependencyTextShort(PaxZoneController zone) => GetZoneDependencyText(zone, "SHORT");

    /// <summary>All of it, one a line: nobody pays for the first thing to learn only then of the next.</summary>
    private string GetZoneDependencyText(PaxZoneController zone, string suffix)
    {
        var next = zone.model.level + 1;
        List<string> missing = [];
        if (!_dependencies.AreZoneDependenciesMet(zone))
            missing.Add(GetZoneText(zone.model.GetZoneRequired(next), zone.model.GetZoneLevelRequired(next), suffix));
        if (!_dependencies.AreInvestigationDependenciesMet(zone))
            missing.Add(GetInvestigationText(zone.model.GetInvestigationRequired(next), suffix));
        if (!_dependencies.IsVaultCapacityEnough(zone, 1))
            missing.Add(Format($"UI_DEPENDENCY_VAULT_{suffix}", zone.GetBuildMoneyCost(next).ToDotSeparated("N0")));
        return string.Join('\n', missing);
    }

    /// <summary>"Hearing 2". A zone that the tables lack is called by its id.</summary>
    public string GetNameWithNumber(string zoneId) => gameStaticModel.GetZone(zoneId) is not { } row ? zoneId
        : row.visualIndex > 0 ? $"{NameOf(row)} {row.visualIndex}" : NameOf(row);

    /// <param name="suffix">SHORT or LONG, as there is room.</param>
    public string GetZoneText(string zoneId, int level, string suffix) =>
        Format($"UI_DEPENDENCY_ZONE_{suffix}", GetNameWithNumber(zoneId), level);

    public string GetInvestigationText((string Id, int Level) required, string suffix)
    {
        if (gameStaticModel.GetInvestigation(required.Id) is not { } row)
        {
            world.Log.Error($"Investigation not found with id {required.Id} and suffix {suffix}");
            return "Unknown";
        }
        return _investigations.IsReputationReached(required.Id)
            ? Format($"UI_DEPENDENCY_INVESTIGATION_{suffix}",
                world.Texts.Get($"IN_{required.Id}_NAME", "INVESTIGATIONS"), required.Level)
            : Format("UI_DEPENDENCY_INVESTIGATION_REP_SHORT", row.GetReputationFor(required.Level));
    }

    private string NameOf(PaxZoneStaticModel row) => world.Texts.Get($"{row.localizationKey}_NAME", ZONES_SHEET);
    private string Format(string key, params object[] values) => string.Format(world.Texts.Get(key), values);
}
