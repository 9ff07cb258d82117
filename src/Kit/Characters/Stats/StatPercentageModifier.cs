namespace Torvane.Stats;

/// <summary>What a share is taken of.</summary>
public enum eStatScope { Base, Trained, BaseAndTrained, Total }

/// <param name="percentage">0.1 is ten per cent.</param>
public sealed class StatPercentageModifier(float percentage, eStatScope scope, object? owner = null) : IStatModifier
{
    public int Priority => 0;
    public object? Owner => owner;

    /// <summary>A share of the total is one of the total before.</summary>
    public float CalculateValueDelta(Stat stat) => percentage * scope switch
    {
        eStatScope.Base => stat.BaseValue,
        eStatScope.Trained => stat.TrainedValue,
        eStatScope.BaseAndTrained => stat.BaseValue + stat.TrainedValue,
        eStatScope.Total => stat.TotalValue,
        _ => 0,
    };

    public float CalculateValueDeltaWithBase(float baseValue) => percentage * baseValue;
    public override string ToString() => percentage > 0 ? $"+{percentage * 100}%" : $"{percentage * 100}%";
}
