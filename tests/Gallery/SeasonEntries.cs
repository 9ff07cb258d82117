using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>
/// Entries for seasons, a feature that this game doesn't start. They show a season with 20 points: its prizes (`season menu`), its `offers`, also in
/// the `shop`, its widgets for the main screen (`signs`), its `helper`, Ambrose's `house`, the `client` who comes there, and the dialog at the end of
/// the season (`lost`).
/// </summary>
[Entries]
public static class SeasonEntries
{
    private static readonly Dictionary<string, Action<Services>> s_screens = new()
    {
        ["menu"] = game => game.Resolve<SeasonUIAdapter>().ShowSpecialCaseMenu(),
        ["offers"] = game => game.Resolve<SeasonUIAdapter>().ShowSeasonOfferMenu(),
        ["shop"] = game => game.Resolve<ShopMenuController>().Show(ShopMenu.eFocusTarget.SALES),
        ["helper"] = game =>
        {
            game.Resolve<IManagerService>().HireManager("COUSIN_TALLY");
            game.Resolve<ZoneCamera>().LookAt(House(game), 0.5f);
        },
        ["house"] = game => game.Resolve<IZonesEventsListenerProxy>().OnZoneClicked(House(game)),
        ["client"] = game =>
        {
            game.Resolve<UIZonesAdapter>().LevelUpZone(House(game));
            game.Resolve<IZonesEventsListenerProxy>().OnZoneClicked(House(game));
        },
        ["lost"] = game => game.Resolve<PaxSeasonEndDialogService>().AddEndDialogToCache(game.Resolve<ISeasonsSystem>().CurrentSeason!),
        ["signs"] = ShowSigns,
    };

    /// <summary>The entry `seasons` opens all screens one after the other.</summary>
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["seasons"] = Play(game => game.Resolve<World>().Loop.Start(() => OpenAllInTurn(game))),
    };

    public static readonly Dictionary<string, Action<World>> Screens =
        s_screens.ToDictionary(screen => screen.Key, screen => Play(screen.Value));

    private static async Task OpenAllInTurn(Services game)
    {
        foreach (var screen in s_screens.Values)
        {
            screen(game);
            await game.Resolve<World>().Loop.Seconds(1.2);
            game.Resolve<PaxUISystem>().HideTopMostMenu();
            await game.Resolve<World>().Loop.Seconds(0.3);
        }
    }

    /// <summary>Ambrose's house, which the player can buy during a season.</summary>
    private static PaxZoneController House(Services game) =>
        (PaxZoneController)game.Resolve<IZonesSystem>().Find(PaxZonesConstants.MEETINGROOM_ID)!;

    /// <summary>Starts a game and a season with 20 points and one claimed prize, and then calls the action.</summary>
    private static Action<World> Play(Action<Services> show) => UiEntries.PlayThen(async game =>
    {
        var loop = game.Resolve<World>().Loop;
        var screens = game.Resolve<PaxUISystem>();
        var season = game.Resolve<ISeasonsSystem>().CurrentSeason!;
        await loop.Seconds(2); // The menus that open at the start of a game are open now.
        await screens.CloseMenus(_ => true);
        season.TryStartSeason(force: true);
        await loop.Until(() => season.IsActive);
        season.AddSeasonPoints(20);
        season.TryClaimPrize(season.Model.Prizes[1]);
        await loop.Until(() => season.IsPrizeClaimed(season.Model.Prizes[1]) && !screens.IsMenuOpen);
        show(game);
    }, hasSampleTables: true);

    /// <summary>Shows widgets that no screen of this game has: the season's badge, its pass, the button of its offers, and all prizes.</summary>
    private static void ShowSigns(Services game)
    {
        var canvas = game.Resolve<SceneObject>().AddChild("SeasonSigns").Add<Canvas>(canvas => canvas.Order = 950).Object;
        var ui = new Layout(canvas);
        game.Resolve<PaxUISystem>().MainMenu.Hide();
        var badge = ui.Part<ActiveSeasonWidget>();
        var offers = ui.Part<SeasonPassOfferButtonWidget>();
        badge.At(Points.Left, Points.Left, 0, 220);
        offers.At(Points.Right, Points.Right, -20, 180);
        badge.Initialize();
        offers.Refresh();
        var prizes = game.Resolve<ISeasonsSystem>().CurrentSeason!.Model.Prizes;
        SeasonPassStepWidget[] steps = [.. prizes.Select(_ => ui.Part<SeasonPassStepWidget>())];
        var pass = ui.Part<SeasonPremiumPassWidget>();
        ui.Panel([.. steps, pass]).Fit().Size(500, 0).At(Points.Foot, Points.Foot, 0, 20);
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
