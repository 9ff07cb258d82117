using Torvane.Lang;

namespace Torvane.RPG.Stats;

/// <summary>What a stat counts. A game adds its own.</summary>
public sealed class StatType(string name) : EnumBaseType(name)
{
    public static readonly StatType NONE = new("NONE");
    public static readonly StatType HP = new("HP");
    public static readonly StatType MAX_HP = new("MAX_HP");

    public override EnumBaseType GetDefaultValue() => NONE;
}

/// <summary>A stat's own value, that with equipment, and the current one, after all effects. Each builds on the one before.</summary>
public enum EStatValueType { Character, Equipped, Modified }
