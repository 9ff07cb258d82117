namespace Torvane.Stats;

public interface IStatModifier
{
    int Priority { get; }
    object? Owner { get; }
    float CalculateValueDelta(Stat stat);
    float CalculateValueDeltaWithBase(float baseValue);
}

public sealed class StatFlatModifier(float value, object? owner = null) : IStatModifier
{
    public int Priority => int.MaxValue;
    public object? Owner => owner;
    public float CalculateValueDelta(Stat stat) => value;
    public float CalculateValueDeltaWithBase(float baseValue) => value;
    public override string ToString() => value > 0 ? $"+{value}" : $"{value}";
}
