namespace Torvane.Pax.Game;

/// <summary>How prices are looked at while they are balanced. Nobody in this game reads it.</summary>
public sealed record BalanceSettings
{
    public bool showRealPriceInEditor { get; init; }
    public int currency { get; init; }
}
