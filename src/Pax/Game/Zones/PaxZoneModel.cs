namespace Torvane.Pax.Game;

public class PaxZoneModel(string id, PaxZoneStaticModel template) : ZoneModel(id, template)
{
    public new readonly PaxZoneStaticModel template = template;

    /// <summary>Whether a skill has added this zone for a while. Such zones aren't saved.</summary>
    public bool isTemporary;

    public int NextLevel => Math.Clamp(level + 1, 0, template.maxLevel);
    public double GetBuildMoneyCost(int level) => GetValueFromArray(template.moneyCost, level);
    public string GetZoneRequired(int level) => GetValueFromArray(template.zonesRequired, level) ?? "";
    public int GetZoneLevelRequired(int level) => GetValueFromArray(template.zoneLevelsRequired, level);
    public string GetImprovementsTier(int level) => GetValueFromArray(template.improvementTiers, level) ?? "";

    public (string Id, int Level) GetInvestigationRequired(int level) =>
        (GetValueFromArray(template.investigationsRequired, level) ?? "",
            GetValueFromArray(template.investigationLevelsRequired, level));
}
