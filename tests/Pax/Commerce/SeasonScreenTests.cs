using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.UI;

namespace Pax.Tests.Commerce;

/// <summary>The screens of a season in which the player has 10 points.</summary>
public sealed class SeasonScreenTests : IDisposable
{
    private readonly Practice _practice = new(new PlayedGame(hasSampleTables: true).UntilPlaying());

    public SeasonScreenTests()
    {
        _practice.CloseMenus();
        _practice.Do(() => Season.TryStartSeason(force: true));
        _practice.Game.Until(() => Season.IsActive);
        _practice.Do(() => Season.AddSeasonPoints(10));
    }

    public void Dispose() => _practice.Dispose();

    private SeasonController Season => _practice.Get<ISeasonsSystem>().CurrentSeason!;
    private SeasonUIAdapter Screens => _practice.Get<SeasonUIAdapter>();

    private void Open()
    {
        _practice.Do(Screens.ShowSpecialCaseMenu);
        _practice.World.Play(1);
    }

    private void Buy(string offer)
    {
        _practice.Press($"SeasonBuyButton_{offer}");
        _practice.World.Play(1);
        _practice.Game.Press("StoreConfirm", 3);
    }

    [Fact]
    public void A_click_on_a_season_prize_claims_it_once_or_explains_it_if_it_is_locked()
    {
        Open();
        Assert.Equal("The best stick", _practice.Get<SpecialCaseMenu>().Popup!.Title.Text);
        var info = _practice.World.Scenes.FindObject("SpecialCaseMenu")!.GetBelow<MiradorInfoWidget>(includeInactive: true)!;
        _practice.Press("SeasonPrize_0");
        Assert.StartsWith("Rosettes", info.Description.Text);
        _practice.Press("SeasonPrize_4");
        Assert.StartsWith("Triple espresso: Lawyers work", info.Description.Text);
        Assert.True(info.IsOpen);
        _practice.Press("SeasonPrize_4");
        Assert.False(info.IsOpen);

        _practice.Game.Press("SeasonPrize_1", 0.02);
        _practice.Do(() => Season.TryClaimPrize(Season.Model.Prizes[1]));
        _practice.World.Play(4);
        Assert.Equal((55, false), (_practice.Get<CurrencyService>().Gems, _practice.Game.Sees("SeasonClaimButton_1")));
        Assert.Empty(_practice.Problems);
    }

    [Fact]
    public void The_season_pass_unlocks_the_premium_prizes_and_is_then_no_longer_for_sale()
    {
        Open();
        Assert.False(_practice.Game.Sees("SeasonClaimButton_0"));
        _practice.Game.Press("SeasonPassButton", 1);
        Buy("Pass");
        Assert.Equal((true, false, false),
            (Season.PremiumPassPurchased, _practice.Game.Sees("SeasonOfferMenu"), _practice.Game.Sees("SeasonPassButton")));
        _practice.Game.Press("SeasonClaimButton_0", 4);
        Assert.Equal(10, _practice.Get<CurrencyService>().TokensController.GetAmount());

        // The shop still sells the other two offers.
        _practice.Game.Press(Key.Escape);
        _practice.Do(() => _practice.Get<ShopMenuController>().Show(ShopMenu.eFocusTarget.SALES));
        _practice.World.Play(1);
        Assert.Equal((false, true, true), (Sells("Pass"), Sells("Manager"), Sells("Pack")));
        _practice.Do(() => _practice.Get<IManagerService>().HireManager("COUSIN_TALLY"));
        _practice.World.Play(1);
        Assert.Equal((false, false, false), (Sells("Pass"), Sells("Manager"), Sells("Pack")));
        Assert.Equal(("x2", true), (Screens.GetSeasonManagerPointsMultiplierFormatted(), Screens.HasSeasonManager()));
        Assert.Empty(_practice.Problems);

        bool Sells(string offer) => _practice.Game.Sees($"SeasonBuyButton_{offer}");
    }

    [Fact]
    public void An_open_shop_shows_the_offers_of_a_season_only_while_it_runs()
    {
        _practice.Do(() => _practice.Get<ShopMenuController>().Show(ShopMenu.eFocusTarget.SALES));
        _practice.World.Play(1);
        Assert.True(_practice.Game.Sees("SeasonBuyButton_Pass"));
        Season.Model.StartTimestamp -= Season.Model.DurationInSeconds + 5;
        _practice.World.Play(0.1);
        Assert.Equal((true, false), (_practice.Game.Sees("ShopMenu"), _practice.Game.Sees("SeasonBuyButton_Pass")));

        _practice.Do(() => Season.TryClaimPrize(Season.Model.Prizes[1]));
        _practice.Game.Until(() => Season.Id == "SEASON_SUNBEAM");
        _practice.Do(() => Season.TryStartSeason(force: true));
        _practice.Game.Until(() => Season.IsActive);
        _practice.World.Play(1);
        Assert.Equal((true, true), (_practice.Game.Sees("ShopMenu"), _practice.Game.Sees("SeasonBuyButton_Pass")));
        Assert.Empty(_practice.Problems);
    }

    [Fact]
    public void A_season_prize_can_still_be_claimed_after_the_server_has_refused_the_first_claim()
    {
        Open();
        _practice.Game.RefusedCommand = "Season/ClaimFreePrize";
        _practice.Game.Press("SeasonClaimButton_1", 4);
        Assert.Equal((50, false), (_practice.Get<CurrencyService>().Gems, _practice.Game.Sees("LoadingPopup")));
        _practice.Game.RefusedCommand = null;
        _practice.Game.Press("SeasonClaimButton_1", 4);
        Assert.Equal(55, _practice.Get<CurrencyService>().Gems);
        Assert.Empty(_practice.Problems);
    }

    [Theory]
    [InlineData(0, 0, "0/10", 0)]
    [InlineData(10, 1, "0/10", 0)]
    [InlineData(13, 1, "3/10", 0.3f)]
    [InlineData(30, 3, "Complete", 1)]
    public void The_shown_progress_of_a_season_counts_only_points_since_the_last_prize_was_reached(int points, int level, string text, float progress)
    {
        Season.Model.SeasonPoints = points;
        Assert.Equal((level, text, progress), (Screens.GetCurrentLevel(), Screens.GetNextPriceNumericProgress(), Screens.GetNextPrizeProgress()));
    }

    [Fact]
    public void The_button_of_a_season_shows_no_remaining_time_after_the_season_has_ended_with_unclaimed_prizes()
    {
        _practice.World.Play(1);
        ActiveSeasonWidget widget = null!;
        _practice.Do(() =>
        {
            widget = new Layout(_practice.Get<SceneObject>().AddChild("Season").Add<Canvas>().Object).Part<ActiveSeasonWidget>();
            widget.Initialize();
            widget.Tick();
        });
        var button = widget.Object.GetBelow<HudButton>()!;
        Assert.Equal("6 d 23 h 59 min", button.TimeLeft.Replace('\u00A0', ' '));
        Season.Model.StartTimestamp -= Season.Model.DurationInSeconds + 5;
        _practice.World.Play(1);
        _practice.Do(widget.Tick);
        Assert.Equal((true, ""), (Season.HasPendingPrizesToCollect, button.TimeLeft));
    }

    [Fact]
    public void A_popup_comforts_a_player_who_missed_the_last_prize_of_a_season_once_no_other_menu_is_open()
    {
        Open();
        _practice.Game.Press("SeasonPassButton", 1);
        Season.Model.StartTimestamp -= Season.Model.DurationInSeconds + 5;
        _practice.World.Play(1);
        Assert.Equal((true, false, false),
            (Season.Model.Completed, _practice.Game.Sees("GenericPopup"), _practice.Game.Sees("SeasonOfferMenu")));
        _practice.Game.Press("SeasonClaimButton_1", 4);
        Assert.Equal(("SEASON_SUNBEAM", false), (Season.Id, _practice.Game.Sees("SpecialCaseMenu")));
        Assert.Equal("Poppy", _practice.Get<GenericPopup>().Popup!.Title.Text);
        _practice.Game.Press(Key.Escape);
        _practice.World.Play(2);
        Assert.False(_practice.Game.Sees("GenericPopup"));
        Assert.Empty(_practice.Problems);
    }
}
