namespace Torvane.Pax.Commerce;

public interface ITabbitEventsListener
{
    /// <summary>A new day has begun at her stall.</summary>
    void OnDailyStockGenerated();
}

/// <summary>The travelling merchant: what she has today, and who may buy it.</summary>
public sealed class TabbitService
{
    public TabbitStock? DailyStock { get; private set; }
    public bool IsUnlocked() => false;
    public bool CanPurchaseOffer(string offerId) => false;

    /// <summary>One of the two is called once, unless the offer can't be had or paid.</summary>
    public void PurchaseOffer(string offerId, Action? onSuccess, Action? onError) { }
}
