namespace Torvane.Pax.Game;

public enum eSkillType { POWER_COOKIE, LIGHTING_SQUAD, GOLDEN_POOP, INSTANT_WORK, EXPRESS_DELIVERY, TOKEN_BOOSTER, TIME_WARP }

public sealed class SkillStaticModel
{
    public string id = "";
    public string controllerType = "";
    public eSkillType type;

    /// <summary>In seconds.</summary>
    public float duration;
    public int value;
    public float bonus;
    public string centerZoneId = "";
    public float centerVerticalOffset;
    public string[] zoneTypes = [];
    public string localizationKey = "";
    public string iconName = "";
    public string prizeIconName = "";
    public string tier = "";
}

public sealed class SkillDynamicModel
{
    public string templateId = "";
    public int level;
    public int tokens;
}
