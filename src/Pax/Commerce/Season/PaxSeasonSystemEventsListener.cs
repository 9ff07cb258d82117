using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;

namespace Torvane.Pax.Commerce;

/// <summary>What happens in a season is saved, reported, and seen on the screens that show it.</summary>
public sealed class PaxSeasonSystemEventsListener(World world, GameSystem game, ISoundService sounds) : ISeasonSystemEventsListener
{
    private const string ActiveSplashID = "ActiveSplashID";

    [Inject] private readonly PaxSeasonAnalyticsService _analytics = null!;
    [Inject] private readonly PaxSeasonEndDialogService _endDialogs = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly SpecialCaseMenuController _menu = null!;
    [Inject] private readonly SeasonOfferMenuController _offers = null!;

    public void OnSeasonStarted(SeasonController season)
    {
        world.Preferences.Set(ActiveSplashID, season.Id);
        game.SaveGame();
        _analytics.SendSeasonStartedAnalytic(season.Model);
    }

    public void OnSeasonTimedOut(SeasonController season)
    {
        game.SaveGame();
        _offers.TryHideMenu();
        _menu.TryRefresh();
        if (!season.HasUnlockedLastClue) _endDialogs.AddEndDialogToCache(season);
    }

    public void OnSeasonLevelUp(SeasonController season)
    {
        game.SaveGame();
        _analytics.SendSeasonLevelUpAnalytic(season);
    }

    public void OnSeasonFinished(SeasonController season)
    {
        game.SaveGame();
        world.Preferences.Set(ActiveSplashID, "");
        _analytics.SendSeasonFinishedAnalytic(season);
        _uiSystem.MainMenu.Refresh();
        _menu.TryHideMenu();
        _offers.TryHideMenu();
    }

    public void OnPrizeClaimed(SeasonController season, SeasonPrizeModel prize)
    {
        sounds.PlaySound(PaxSounds.SEASON_REWARD_CLAIMED);
        game.SaveGame();
        _analytics.SendPrizeClaimedAnalytic(season, prize.listIndex);
        season.RefreshPrizeClaim();
        _uiSystem.MainMenu.Refresh();
    }

    public void RefreshSeasonMenu() => _menu.TryRefresh();
}
