namespace Torvane.Pax.Game;

/// <summary>The effect of a skill. The table `skills` has its number or its name.</summary>
public enum eSkillType
{
    /// <summary>Animals in the garden are fed, bathed and entertained faster.</summary>
    POWER_COOKIE,

    /// <summary>More couriers work for a while.</summary>
    LIGHTING_SQUAD,

    /// <summary>Clients pay more for cases and in the shop.</summary>
    GOLDEN_POOP,

    /// <summary>Lawyers work faster.</summary>
    INSTANT_WORK,

    /// <summary>Shelves are filled faster.</summary>
    EXPRESS_DELIVERY,

    /// <summary>Adopting families give more rosettes.</summary>
    TOKEN_BOOSTER,

    /// <summary>The game skips some time at once, such as half an hour, and the player gets the income of that time.</summary>
    TIME_WARP,
}

public sealed class SkillStaticModel
{
    public string id = "";
    public string controllerType = "";
    public eSkillType type;

    /// <summary>Seconds for which the skill acts.</summary>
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
