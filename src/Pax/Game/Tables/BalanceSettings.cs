namespace Torvane.Pax.Game;

/// <summary>How prices are looked at while they are balanced. Nothing in play asks for it.</summary>
public sealed record BalanceSettings
{
    public bool showRealPriceInEditor { get; init; }
    public int currency { get; init; }
}
