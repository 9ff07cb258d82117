namespace Torvane.Pax.Game;

/// <summary>What a skill does. The tables give the number.</summary>
public enum eSkillType
{
    /// <summary>Guests in the garden are served faster.</summary>
    POWER_COOKIE,

    /// <summary>Couriers come for a while.</summary>
    LIGHTING_SQUAD,

    /// <summary>Cases and the shop pay more.</summary>
    GOLDEN_POOP,

    /// <summary>Lawyers work faster.</summary>
    INSTANT_WORK,

    /// <summary>Shelves are filled faster.</summary>
    EXPRESS_DELIVERY,

    /// <summary>Families give more rosettes.</summary>
    TOKEN_BOOSTER,

    /// <summary>Time leaps ahead.</summary>
    TIME_WARP,
}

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
