using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>The sales that the server has given the player, as long as they run.</summary>
public sealed class PaxSaleDynamicModelProvider(
    PaxGameDynamicModel account, PaxGameStaticModel data, ServerTimeController time, ISessionService sessions, TestABUtils testAB, World world)
{
    private readonly HashSet<string> _unknown = [];

    /// <summary>A new player has enough to look at: there are no sales for him yet.</summary>
    public bool AreForPlayer => sessions.GetSessionCount() >= testAB.MinSessionToShowSales;

    public PaxSaleDynamicModel? FindSale(string saleId) => account.GetPaxSale(saleId);

    /// <summary>In the server's order. One that the tables don't know is passed over.</summary>
    public List<PaxSaleDynamicModel> GetActiveSales()
    {
        var now = time.GetServerTimestamp();
        return [.. account.Sales.Select(FindSale).OfType<PaxSaleDynamicModel>().Where(sale => sale.IsActive(now) && IsKnown(sale))];
    }

    /// <summary>In seconds; 0 once it is over.</summary>
    public int GetTimeLeft(PaxSaleDynamicModel sale) => Math.Max(0, sale.end_time - time.GetServerTimestamp());

    private bool IsKnown(PaxSaleDynamicModel sale)
    {
        if (data.GetSaleInfo(sale.id) is not null && data.GetInApp(sale.in_app ?? "") is not null) return true;
        if (_unknown.Add(sale.id)) world.Log.Error($"The tables don't know the sale {sale.id}, or its product {sale.in_app}");
        return false;
    }
}

/// <summary>Which sales were bought at this machine. The mark is taken back when another one is shown.</summary>
public sealed class SalePersistenceService(PaxGameStaticModel data, World world)
{
    private const string PERSISTANCE_PREFIX = "PURCHASED_";

    public string FormatSaleKey(string saleID) => PERSISTANCE_PREFIX + saleID;
    public bool IsSalePurchased(string saleID) => world.Preferences.GetInt(FormatSaleKey(saleID)) == 1;
    public void SetSaleAsPurchased(string saleID, bool active) => world.Preferences.Set(FormatSaleKey(saleID), active ? 1 : 0);

    public void ResetSalesPersistance()
    {
        foreach (var saleId in data.salesInfo.Keys)
            if (IsSalePurchased(saleId)) SetSaleAsPurchased(saleId, active: false);
    }
}

/// <summary>A skill that comes with a sale, as the player reads it.</summary>
public sealed record UISaleConsumableModel(string icon, string titleLabel, string descriptionLabel, int amount);

/// <summary>What screens show of sales, and whether they show any.</summary>
public sealed class UISalesAdapter(
    PaxSaleDynamicModelProvider sales, SalePersistenceService marks, PaxGameStaticModel data, UIShopAdapter shop, ISkillsSystem skills,
    UISkillAdapter skillTexts, UIManagersAdapter managers, IColorLibrary colors, ISalesSystem server, World world)
{
    private const string Sheet = "SALES";

    [Inject] private readonly PaxUISystem _uiSystem = null!;

    public List<PaxSaleDynamicModel> GetActiveSales() => sales.GetActiveSales();
    public bool AreActiveSales() => GetActiveSales().Count > 0;

    public bool ShouldSalesBeVisible() => sales.AreForPlayer && AreActiveSales();

    /// <summary>Helpers are bought once; what is used up comes back with its mark.</summary>
    public bool CanBuyActiveSale(PaxSaleDynamicModel sale) =>
        (shop.GetInAppStaticModel(sale.in_app ?? "") is not { } row || !shop.HasInAppManagers(row)) && !marks.IsSalePurchased(sale.id);

    /// <summary>The first that the player could buy now; none while he sees no sales.</summary>
    /// <param name="isInReach">One for which he has too few marbles is passed over: nobody can buy any.</param>
    public PaxSaleDynamicModel? FindSaleToOffer(bool isInReach = false) => !ShouldSalesBeVisible() ? null
        : GetActiveSales().Find(sale => CanBuyActiveSale(sale)
            && !(isInReach && shop.GetInAppStaticModel(sale.in_app ?? "") is { } row && shop.IsOutOfReach(row)));

    /// <summary>The same sale comes back later: that is another run.</summary>
    public static string NameRun(PaxSaleDynamicModel sale) => $"{sale.id} {sale.end_time}";

    /// <summary>
    /// Those that can be bought, for a screen that shows them now. Showing one takes back the marks of all that were bought, so each
    /// comes back in its next turn.
    /// </summary>
    public List<PaxSaleDynamicModel> ListSales()
    {
        var listed = new List<PaxSaleDynamicModel>();
        if (!ShouldSalesBeVisible()) return listed;
        foreach (var sale in GetActiveSales())
        {
            if (!CanBuyActiveSale(sale)) continue;
            listed.Add(sale);
            ResetSalesAvailability();
        }
        return listed;
    }

    public void ResetSalesAvailability() => marks.ResetSalesPersistance();

    /// <summary>Marks the sale as bought, whatever screen sold it.</summary>
    public void OnInAppPurchased(string inAppStaticId)
    {
        foreach (var sale in GetActiveSales())
            if (sale.in_app == inAppStaticId) marks.SetSaleAsPurchased(sale.id, active: true);
    }

    /// <summary>Nobody sees it any more, and the server tells what comes next.</summary>
    public void OnSaleOver()
    {
        Refresh();
        server.Refresh(Refresh, onFailure: null);
    }

    private void Refresh()
    {
        RefreshMainMenu();
        shop.RefreshShopMenu();
    }

    public void RefreshMainMenu() => _uiSystem.MainMenu.Refresh();

    public int GetSaleTimeLeft(PaxSaleDynamicModel sale) => sales.GetTimeLeft(sale);
    public PaxSaleInfoStaticModel? GetSaleInfo(string saleId) => data.GetSaleInfo(saleId);

    /// <summary>What it gives besides its product. Skills that nobody knows are left out.</summary>
    public List<UISaleConsumableModel> GetConsumables(PaxSaleInfoStaticModel info) =>
    [
        .. from prize in info.prizes.Zip(info.amounts)
            let skill = skills.Find(prize.First)?.StaticModel
            where skill is not null
            select new UISaleConsumableModel(
                skill.iconName, skillTexts.GetSkillName(skill), skillTexts.GetSkillDescription(skill), prize.Second),
    ];

    /// <summary>Those who come with its product: together under one title, or each by name.</summary>
    public List<(string Title, List<PaxManagerStaticModel> Helpers)> GetHelpers(PaxSaleDynamicModel sale, PaxSaleInfoStaticModel info)
    {
        if (shop.GetInAppStaticModel(sale.in_app ?? "") is not { managers.Length: > 0 } product) return [];
        var helpers = managers.GetAllInAppManagers(product);
        return info.joinManagers ? [(world.Texts.Get(info.managersTitleKey, Sheet), helpers)]
            : [.. helpers.Select(helper => (managers.GetManagerName(helper), new List<PaxManagerStaticModel> { helper }))];
    }

    public string GetSaleTitle(PaxSaleInfoStaticModel info) => world.Texts.Get($"SL_{info.localizationKey.ToUpperInvariant()}_TITLE", Sheet);
    public string GetSaleTagLabel(PaxSaleInfoStaticModel info) => world.Texts.Get($"SL_{info.localizationKey}_TAG", Sheet);

    /// <summary>Beside words such as "Nap included" it says what ends.</summary>
    public string GetTimeText(string left) => string.Format(world.Texts.Get("SL_TIME_LEFT", Sheet), left);
    public string GetSaleButtonSprite(PaxSaleInfoStaticModel info) => $"sales_button_{info.visualIndex}";
    public string GetSaleBannerSprite(PaxSaleInfoStaticModel info) => $"sales_banner_{info.visualIndex}";
    public string GetSaleBigSprite(PaxSaleInfoStaticModel info) => $"sales_big_{info.visualIndex}";
    public Color GetSaleWidgetLightColor(PaxSaleInfoStaticModel info) => ColorOf("sales_widget_light", info);
    public Color GetSaleWidgetDarkColor(PaxSaleInfoStaticModel info) => ColorOf("sales_widget_dark", info);
    public Color GetSalePatternColor(PaxSaleInfoStaticModel info) => ColorOf("sales_pattern", info);
    public Color GetSaleBackgroundColor(PaxSaleInfoStaticModel info) => ColorOf("sales_background", info);

    private Color ColorOf(string part, PaxSaleInfoStaticModel info) => colors.GetAssociatedColor($"{part}_{info.visualIndex}");
}
