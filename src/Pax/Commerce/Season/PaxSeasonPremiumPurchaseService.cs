using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using SeasonStaticModel = Torvane.Pax.Game.SeasonStaticModel;

namespace Torvane.Pax.Commerce;

/// <summary>
/// Tells the account that the season's pass is paid. Until the account has noted it, the order stays open: it is tried again when
/// the player presses the same button, and when play begins.
/// </summary>
public sealed class PaxSeasonPremiumPurchaseService(
    PaxGameStaticModel data, INativeInAppSystem store, CallFactory calls, InAppSystem inApps) : IOrderStep
{
    private Task<bool>? _registration;

    [Inject] private readonly ISeasonsSystem _seasons = null!;
    [Inject] private readonly ISeasonScreens _screens = null!;

    /// <summary>Paid, perhaps only just now, but not noted yet.</summary>
    public bool IsOnItsWay(SeasonController season) => season is { IsKnownToAccount: true, PremiumPassPurchased: false }
        && (store.Orders.Any(order => order.IsOpen && Brings(season.Model.StaticModel, order.ProductId))
            || inApps.Wanted is { } wanted && Brings(season.Model.StaticModel, wanted.sku));

    /// <summary>The player waits for it. True once the account knows.</summary>
    public async Task<bool> RegisterPremiumPassPurchase() =>
        _seasons.CurrentSeason is { PremiumPassPurchased: true } || await _screens.WaitFor(Register);

    /// <summary>What brings no pass needs none of this. One of a season that isn't there waits for it.</summary>
    async Task<bool> IOrderStep.Complete(InAppStaticModel inApp) =>
        data.seasons.Values.FirstOrDefault(row => Brings(row, inApp.sku)) is not { } row
        || row.id == _seasons.CurrentSeason?.Id && await Register();

    /// <summary>Whoever asks meanwhile gets the same answer.</summary>
    private async Task<bool> Register()
    {
        if (_seasons.CurrentSeason is not { } season) return false;
        if (season.PremiumPassPurchased) return true;
        _registration ??= calls.Create<CallSeasonPurchasePremiumPass>().Answer();
        var isRegistered = await _registration;
        _registration = null;
        if (isRegistered) season.RefreshPrizeClaim();
        return isRegistered;
    }

    private bool Brings(SeasonStaticModel row, string sku) =>
        data.GetInApp(row.inAppId)?.sku == sku || data.GetInApp(row.packInApp)?.sku == sku;
}
