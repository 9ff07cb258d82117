namespace Torvane.Pax.Game;

/// <summary>Settings for tools with which designers balance prices. Nothing in this game reads them.</summary>
public sealed record BalanceSettings
{
    public bool showRealPriceInEditor { get; init; }
    public int currency { get; init; }
}
