namespace Torvane.Online;

public enum eProductType { Consumable, NonConsumable, Subscription }

/// <summary>A product as the store sells it, in the player's language and money. Who owns it has a receipt.</summary>
public sealed record StoreProduct(
    string Id, eProductType Type, string Title, string Description, string Price, decimal PriceValue, string CurrencyCode)
{
    public string Receipt { get; init; } = "";
    public bool HasReceipt => Receipt != "";

    /// <summary>What the store knows of a subscription.</summary>
    public ISubscriptionInfo? Subscription { get; init; }
}

/// <summary>A payment that the store has taken. It stays open until it hears that the player has got what he paid for.</summary>
/// <param name="PaidAt">In the server's time; 0 if the store doesn't tell.</param>
public sealed record StoreOrder(string Id, string ProductId, string Receipt, bool IsOpen = true, int PaidAt = 0);

public enum eStoreFailure
{
    Unknown, Unavailable, PurchasePending, ProductUnavailable, InvalidSignature, Cancelled, PaymentDeclined, Duplicate,
}

/// <summary>What a store says, always on the frame loop.</summary>
public interface IStoreListener
{
    void OnInitialized();
    void OnInitializeFailed(eStoreFailure reason);
    void ProcessPurchase(StoreOrder order);
    void OnPurchaseFailed(StoreProduct product, eStoreFailure reason);
}

/// <summary>Where products are paid for. Whoever opens it hears how that ended, and each purchase ends in one answer.</summary>
public interface IStore
{
    /// <summary>Empty until it is open.</summary>
    IReadOnlyCollection<StoreProduct> Products { get; }

    /// <summary>The open ones, and of the others as many as the store remembers.</summary>
    IReadOnlyCollection<StoreOrder> Orders { get; }

    void Open(IStoreListener listener);
    void Buy(StoreProduct product);

    /// <summary>The player has got what he paid for.</summary>
    void Close(StoreOrder order);
}
