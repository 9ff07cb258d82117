using Pax.Engine;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>What the shop offers, and what the store knows of it.</summary>
public interface IShopService
{
    bool IsAvailableInApp(string staticId);

    /// <summary>None until the store has opened.</summary>
    NativeInApp? FindNativeInApp(string staticId);
    bool HasPurchasedInApp(string staticId);
}

public sealed class ShopService(
    PaxGameStaticModel data, INativeInAppSystem store, ShopItemAvailabilityService availability, World world) : IShopService
{
    private readonly HashSet<string> _missing = [];

    public bool IsAvailableInApp(string staticId) => availability.IsAvailable(staticId);

    public NativeInApp? FindNativeInApp(string staticId)
    {
        if (data.GetInApp(staticId) is not { } row)
        {
            ReportOnce(staticId, $"InApp with static id {staticId} not found");
            return null;
        }
        if (store.nativeInApps.TryGetValue(row.sku, out var product)) return product;
        if (store.areNativeInAppsLoaded) ReportOnce(staticId, $"Failed to find a native inapp with id {staticId}");
        return null;
    }

    public bool HasPurchasedInApp(string staticId) =>
        store.areNativeInAppsLoaded && data.GetInApp(staticId) is { } row && store.HasPurchased(row.sku);

    /// <summary>An open shop asks again and again.</summary>
    private void ReportOnce(string staticId, string text)
    {
        if (_missing.Add(staticId)) world.Log.Error(text);
    }
}

/// <summary>A pack is worth showing as long as enough of its helpers would be new.</summary>
public sealed class ShopItemAvailabilityService(PaxGameStaticModel data, IManagerService managers, IVideoService videos)
{
    public const string NO_ADS = "no_ads";

    private static readonly Dictionary<string, int> s_minManagers = new()
    {
        ["starter_pack"] = 0, ["advanced_pack"] = 1, ["academic_pack"] = 1, ["master_pack"] = 2, [NO_ADS] = 1,
    };

    public bool IsAvailable(string staticId)
    {
        if (s_minManagers.TryGetValue(staticId, out var least)
            && !CheckIfMinManagersAreAvailable(data.GetInApp(staticId) as PaxInAppStaticModel, least)) return false;
        return staticId != NO_ADS || videos.HasNoAdsVisible;
    }

    public bool CheckIfMinManagersAreAvailable(PaxInAppStaticModel? inApp, int minManagers) => inApp is not null
        && (inApp.managers.Length == 0 || inApp.managers.Length - CountManagersInPackUnlocked(inApp) >= minManagers);

    public int CountManagersInPackUnlocked(PaxInAppStaticModel inApp) => inApp.managers.Count(managers.HasManager);
}
