using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using Task = Torvane.Core.Task;

namespace Torvane.Pax.Commerce;

public sealed class TaskTryStartCurrentSeason : InstantTask
{
    [Inject] private readonly ISeasonsSystem _seasons = null!;

    protected override void Do() => _seasons.CurrentSeason?.TryStartSeason(force: false);
}

/// <summary>
/// Allows seasons to end, and the dialogs about ended seasons to open. A season whose time ran out while the game was closed can end at once.
/// </summary>
public sealed class TaskEnableSeasonServices : InstantTask
{
    [Inject] private readonly PaxSeasonPrizeClaimService _claims = null!;
    [Inject] private readonly PaxSeasonEndDialogService _endDialogs = null!;

    protected override void Do()
    {
        _claims.EnablePrizeClaim();
        _endDialogs.EnableEndDialogDisplay();
    }
}

/// <summary>
/// At the start of the game, shows the season's offers, and waits until the player has closed them. Ends at once if he can't buy all three, a menu is
/// open, or the store hasn't opened.
/// </summary>
public sealed class TaskTryShowSeasonOfferMenu : Task
{
    [Inject] private readonly INativeInAppSystem _store = null!;
    [Inject] private readonly SeasonUIAdapter _season = null!;
    [Inject] private readonly SeasonOfferMenuController _menu = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    protected override void DoStart()
    {
        var canBuyAll = _season.IsShopSeasonPremiumAvailable() && _season.IsShopSeasonManagerAvailable() && _season.IsShopSeasonPackAvailable();
        if (canBuyAll && !_uiSystem.IsMenuOpen && _store.areNativeInAppsLoaded) CompleteAfter(ShowOffers);
        else Complete();
    }

    private async AsyncTask ShowOffers()
    {
        await _menu.ShowMenu().Ended;
        await World.Loop.Until(() => !_uiSystem.IsMenuOpen, Object.Lifetime);
    }
}
