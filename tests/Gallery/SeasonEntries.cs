using Pax.Engine;
using Torvane.Pax.Commerce;
using Torvane.Pax.Game;
using Torvane.Pax.GameUi;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>The seasons that no player meets, half-way through the first one. All of it is looked at by the check, too.</summary>
[Entries]
public static class SeasonEntries
{
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["season"] = Play(game => game.Resolve<SeasonUIAdapter>().ShowSpecialCaseMenu()),
        ["season-offers"] = Play(game => game.Resolve<SeasonUIAdapter>().ShowSeasonOfferMenu()),
        ["season-signs"] = Play(ShowSigns),
    };

    /// <summary>With 20 points, and two prizes of them claimed.</summary>
    private static Action<World> Play(Action<Services> show) => UiEntries.PlayThen(game => game.Resolve<World>().Loop.Start(async () =>
    {
        var loop = game.Resolve<World>().Loop;
        var season = game.Resolve<ISeasonsSystem>().CurrentSeason!;
        season.TryStartSeason(force: true);
        await loop.Until(() => season.IsActive);
        season.AddSeasonPoints(20);
        season.TryClaimPrize(season.Model.Prizes[1]);
        await loop.Until(() => season.IsPrizeClaimed(season.Model.Prizes[1]) && !game.Resolve<PaxUISystem>().IsMenuOpen);
        show(game);
    }), hasSampleTables: true);

    /// <summary>What stands on no screen of the game: the season's badge, the way to its offers, its prizes at full length, and the pass.</summary>
    private static void ShowSigns(Services game)
    {
        var canvas = game.Resolve<SceneObject>().AddChild("SeasonSigns").Add<Canvas>(canvas => canvas.Order = 950).Object;
        var ui = new Layout(canvas);
        var (badge, offers) = (ui.Part<ActiveSeasonWidget>(), ui.Part<SeasonPassOfferButtonWidget>());
        badge.At(Points.Left, Points.Left, 0, 300);
        offers.At(Points.Right, Points.Right, -20, 300);
        badge.Initialize();
        offers.Refresh();
        var prizes = game.Resolve<ISeasonsSystem>().CurrentSeason!.Model.Prizes;
        SeasonPassStepWidget[] steps = [.. prizes.Select(_ => ui.Part<SeasonPassStepWidget>())];
        var pass = ui.Part<SeasonPremiumPassWidget>();
        ui.Panel([.. steps, pass]).Size(500, 560).At(Points.Middle, Points.Middle, 0, -60);
        foreach (var (step, prize) in steps.Zip(prizes)) step.SetData(prize);
        pass.SetData(["icon_consumable_lucky_paw", "icon_consumable_espresso"], 0, 5);
        pass.SetBackgroundColor(Color.Hex("#FFE9B5"));
        steps[1].ClaimSequence(1);
        game.Resolve<World>().Loop.Start(async () =>
        {
            while (badge.Exists())
            {
                badge.Tick();
                offers.Tick();
                await game.Resolve<World>().Loop.NextFrame();
            }
        });
    }
}
