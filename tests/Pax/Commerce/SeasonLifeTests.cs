using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Pax.Tests.Pets;

namespace Pax.Tests.Commerce;

/// <summary>Plays a whole season of the sample tables, during which the game is killed again and again.</summary>
public sealed class SeasonLifeTests : IDisposable
{
    private readonly TestFolder _lives = new();
    private Practice _practice;
    private int _life;

    public SeasonLifeTests() => _practice = Begin(new WorldOptions().StartUtc);

    public void Dispose()
    {
        _practice.Dispose();
        _lives.Dispose();
    }

    private string Folder => Path.Combine(_lives.FullName, $"{_life}");
    private SeasonController Season => _practice.Get<ISeasonsSystem>().CurrentSeason!;
    private EmergencyController Bus => _practice.Get<EmergenciesSystem>().Find(SampleEmergencies.Bus)!;
    private string Purse => $"{_practice.Get<CurrencyService>().Gems} gems, " +
        $"{_practice.Get<CurrencyService>().TokensController.GetAmount():0} rosettes, " +
        $"{_practice.Get<ISkillsSystem>().Find("LUCKY_PAW")!.Charges} paws";

    private Practice Begin(DateTime now)
    {
        var game = new PlayedGame(Folder, hasSampleTables: true, more: new SampleEmergencies(), startUtc: now);
        _practice = new Practice(game.UntilPlaying());
        _practice.World.Play(1);
        _practice.CloseMenus();
        return _practice;
    }

    /// <summary>Kills the game, so that everything is lost that isn't on the disk, and starts it again.</summary>
    /// <param name="days">Number of days until the next start.</param>
    private void Kill(int days = 0)
    {
        Assert.Empty(_practice.Problems);
        var killed = Folder;
        var now = _practice.World.Clock.UtcNow;
        _life++;
        TestFolder.CopyAsKilled(killed, Folder);
        _practice.Dispose();
        Begin(now.AddDays(days));
    }

    /// <summary>Kills the game after the server has done what was asked, and before the game receives the answer.</summary>
    /// <param name="account">A text that the account's file contains once the server has done it.</param>
    private void KillBeforeAnswer(Action ask, string account)
    {
        _practice.Game.IsServerSlow = true;
        ask();
        _practice.Game.Until(() => SavedAccount.Read(Folder).Contains(account));
        Kill();
    }

    private void Claim(int place, string account) =>
        KillBeforeAnswer(() => _practice.Do(() => Season.TryClaimPrize(Season.Model.Prizes[place])), account);

    [Fact]
    public void A_season_keeps_its_purchases_and_points_and_prizes_when_the_game_is_killed()
    {
        _practice.BuildMuch();
        _practice.Save();
        KillBeforeAnswer(() => _practice.Do(() => Season.TryStartSeason(force: true)), "\"currentSeasonId\":\"SEASON_STICK\"");
        Assert.False(Season.HasStarted);
        _practice.Do(() => Season.TryStartSeason(force: true));
        _practice.Game.Until(() => Season.IsActive);
        _practice.Save();
        Kill();

        // The pack is paid, but the game is killed before the player has its helper and its pass.
        _practice.Do(() => _practice.Get<SeasonUIAdapter>().ShowSeasonOfferMenu());
        _practice.World.Play(1);
        _practice.Press("SeasonBuyButton_Pack");
        _practice.World.Play(1);
        KillBeforeAnswer(() => _practice.Press("StoreConfirm"), "\"state\":\"paid\"");
        _practice.Game.Until(() => Season.PremiumPassPurchased);
        Assert.True(_practice.Get<IManagerService>().HasManager("COUSIN_TALLY"));
        _practice.Save();

        // The game is killed when half of the emergency's clients have arrived. Then the emergency starts again.
        SendBus();
        _practice.Until(() => Bus.Model.fetchedPatients >= 5, minutes: 10);
        _practice.Save();
        Kill();
        SendBus();
        _practice.Until(() => Bus.RewardsPending, minutes: 15);
        Assert.Equal(10, Bus.Model.healedPatients);
        _practice.Do(Bus.CollectRewards);
        _practice.World.Play(4);
        Assert.Equal((20, "55 gems, 0 rosettes, 0 paws"), (Season.Model.SeasonPoints, Purse));
        _practice.Save();
        Kill();

        Assert.Equal((20, 2), (Season.Model.SeasonPoints, _practice.Get<SeasonUIAdapter>().GetCurrentLevel()));
        Claim(1, "\"seasonFreePrizeIndex\":\"[1]\"");
        Claim(0, "\"seasonPremiumPrizeIndex\":\"[0]\"");
        Claim(2, "\"seasonPremiumPrizeIndex\":\"[0,2]\"");
        Assert.Equal("60 gems, 10 rosettes, 1 paws", Purse);

        // The season's week is over, but one prize is left to claim.
        Kill(days: 8);
        Assert.Equal(("SEASON_STICK", false, true), (Season.Id, Season.IsActive, Season.HasPendingPrizesToCollect));
        Claim(3, "\"seasonFreePrizeIndex\":\"[1,3]\"");
        _practice.Game.Until(() => Season.Id == "SEASON_SUNBEAM");
        _practice.Save();
        Kill();
        Assert.Equal(("SEASON_SUNBEAM", false, false), (Season.Id, Season.HasStarted, _practice.Get<IManagerService>().HasManager("COUSIN_TALLY")));
        Assert.Equal("60 gems, 10 rosettes, 1 paws", Purse);
    }

    private void SendBus()
    {
        _practice.Do(() => _practice.Get<EmergenciesSystem>().StartEmergency(SampleEmergencies.Bus));
        _practice.Game.Until(() => _practice.Get<PaxUISystem>().CanHide(_practice.Get<EmergencyReadyPopup>()));
        _practice.Game.Press(Key.Escape);
        _practice.Game.Until(() => Bus.Running);
    }
}
