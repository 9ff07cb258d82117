namespace Torvane.Stats;

/// <summary>Something that adds to a <see cref="Stat"/>, or subtracts from it.</summary>
public interface IStatModifier
{
    /// <summary>Modifiers with a lower priority stand first in <see cref="StatModifiersSubController.Modifiers"/>.</summary>
    int Priority { get; }

    /// <summary>The object that has added this modifier, and can remove it again.</summary>
    object? Owner { get; }

    float CalculateValueDelta(Stat stat);

    /// <summary>How much this modifier would add to this value.</summary>
    float CalculateValueDeltaWithBase(float baseValue);
}

/// <summary>Adds a fixed value to a statistic.</summary>
public sealed class StatFlatModifier(float value, object? owner = null) : IStatModifier
{
    public int Priority => int.MaxValue;
    public object? Owner => owner;
    public float CalculateValueDelta(Stat stat) => value;
    public float CalculateValueDeltaWithBase(float baseValue) => value;
    public override string ToString() => value > 0 ? $"+{value}" : $"{value}";
}
