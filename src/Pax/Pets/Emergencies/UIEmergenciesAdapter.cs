using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Provides the texts and the names of icons with which menus show emergencies and their rewards.</summary>
public sealed class UIEmergenciesAdapter(World world, PaxGameStaticModel data, UISkillAdapter skills)
{
    public const string Sheet = "EMERGENCIES";
    private const string TooltipPrefix = "UI_PRIZE_TOOLTIP_";

    public string GetEmergencyName(EmergencyController emergency) => Text(emergency, "_TITLE");
    public string GetEmergencyDesc(EmergencyController emergency) => Text(emergency, "_DESC");

    public string GetEmergencyTypeName(EmergencyController emergency) =>
        world.Texts.Get($"UI_MARKETING_PROCEDURE_{emergency.Model.Disease}");

    /// <summary>Returns the name of the icon for the procedure that the patients need. Empty if the procedure has no icon.</summary>
    public static string GetEmergencyTypeSprite(EmergencyController emergency) => emergency.Model.Disease switch
    {
        "TRAFFIC" => "mirador_ui_icon_medic",
        "DIVORCE" => "mirador_ui_icon_radiology",
        "HACKING" => "mirador_ui_icon_surgery",
        _ => "",
    };

    public static string GetDispatcherIcon(eDispatcherType type) => $"dispatcher_{type.ToString().ToLowerInvariant()}";

    public string GetEmergencyRewardIcon(EmergencyRewardStaticModel reward) => reward.resource switch
    {
        eEmergencyRewardType.MONEY or eEmergencyRewardType.GEMS => $"icon_{reward.resource.ToString().ToLowerInvariant()}_big",
        eEmergencyRewardType.TOKENS => "icon_tokens",
        eEmergencyRewardType.SEASON_POINTS => "icon_reward_points",
        _ => SkillOf(reward)?.iconName ?? "",
    };

    public string GetEmergencyRewardDescription(EmergencyRewardStaticModel reward)
    {
        var isSkill = reward.resource is eEmergencyRewardType.SKILL or eEmergencyRewardType.SKILL_CHARGE;
        if (!isSkill) return world.Texts.Get(TooltipPrefix + reward.resource);
        if (SkillOf(reward) is not { } skill) return "";
        var key = reward.resource == eEmergencyRewardType.SKILL ? "SKILL_LEVEL" : "SKILL_CHARGE";
        return string.Format(world.Texts.Get(TooltipPrefix + key), skills.GetSkillName(skill), skills.GetSkillDescription(skill));
    }

    public string GetEmergencyRewardPatientsGoal(EmergencyRewardModel reward) =>
        string.Format(world.Texts.Get("UI_REWARD_HEALED", Sheet), reward.PatientsGoal);

    private SkillStaticModel? SkillOf(EmergencyRewardStaticModel reward) => data.skills.GetValueOrDefault(reward.externalId);

    private string Text(EmergencyController emergency, string ending) =>
        world.Texts.Get(emergency.Model.StaticModel.localization_prefix + ending, Sheet);
}
