namespace Torvane.Online;

public enum PURCHASE_RESULT { ERROR, IN_PROCESS, SUCCESS, CANCEL, PURCHASING_UNAVAILABLE }

public delegate void OnPurchase(PURCHASE_RESULT result);
public delegate void OnPurchaseEnds(CallInApp call);
public delegate void OnInGamePurchaseEnds(CallInGame call);

/// <summary>A product of the store, as the game shows it.</summary>
public sealed record NativeInApp(
    string sku, string title, string description, string price, string currencySymbol, string currencyCode, float priceValue);

/// <summary>How patient the game is with the store.</summary>
public sealed record InAppSettings
{
    /// <summary>How often a purchase is tried again after an error.</summary>
    public int maxPurchaseTries { get; init; } = 1;
}
