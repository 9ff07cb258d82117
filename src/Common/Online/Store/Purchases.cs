namespace Torvane.Online;

public enum PURCHASE_RESULT { ERROR, IN_PROCESS, SUCCESS, CANCEL, PURCHASING_UNAVAILABLE }

public delegate void OnPurchase(PURCHASE_RESULT result);
public delegate void OnPurchaseEnds(CallInApp call);
public delegate void OnInGamePurchaseEnds(CallInGame call);

/// <summary>Texts and price of a product in the store.</summary>
public sealed record NativeInApp(
    string sku, string title, string description, string price, string currencySymbol, string currencyCode, float priceValue);

public sealed record InAppSettings
{
    /// <summary>How many times a purchase is repeated at most after an error: 1 allows two attempts.</summary>
    public int maxPurchaseTries { get; init; } = 1;
}
