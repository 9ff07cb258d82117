/*
 * Plays the whole game as a development build and operates its developer overlay by mouse and
 * keyboard. The constructor waits until the game is playing, and Dispose fails the test on
 * unexpected problems. Press finds a label of the overlay by its text and taps it, so the tests
 * depend on the texts shown, and Find also serves to check the results.
 */
using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game.Start;
using torvane.gameeditor;
using Torvane.Core;

namespace Pax.Tests.Ui;

public sealed class OverlayTests : IDisposable
{
    private readonly PlayedGame _game = new(isDevelopment: true);

    public OverlayTests() => _game.UntilPlaying();

    public void Dispose()
    {
        _game.Dispose();
        // This one message is tolerated; another reported problem fails the test.
        Assert.Empty(_game.Problems.Except(["Sync Error event received"]));
    }

    /// <summary>
    /// Looked up at each use, because the game restarts when the player changes and an old
    /// reference could be out of date.
    /// </summary>
    private GameEditor Overlay => _game.World.Scenes.FindObject("GameEditor")!.Get<GameEditor>()!;

    [Fact]
    public void Holding_the_mouse_button_still_for_a_second_shows_or_hides_the_developer_overlay()
    {
        Hold(0.9, movedBy: 0);
        Assert.False(Overlay.isShown);
        // The pointer moves after 0.55 s, so neither half of this hold lasts a second.
        Hold(1.1, movedBy: 3);
        Assert.False(Overlay.isShown);
        // A hold of three seconds must switch the overlay once, not once per second.
        Hold(3, movedBy: 0);
        Assert.True(Overlay.isShown);
        Hold(1.1, movedBy: 0);
        Assert.False(Overlay.isShown);
    }

    [Fact]
    public void Clicks_in_the_developer_overlay_open_and_close_pages_and_change_values()
    {
        Overlay.isShown = true;
        Press("TestUI");
        Press("TestUI2");
        Press("Back");
        Assert.Equal("TestUI", Overlay.GetCurrentMenu()?.name);

        Press("Off");
        Assert.NotNull(Find("On"));
        Press("▷ Collapsible");
        Press("Value1");
        Press("Value3");
        Assert.NotNull(Find("Value3"));
        // Choosing a value closes the list again, so the value that wasn't chosen has disappeared.
        Assert.Null(Find("Value2"));

        // A press on the name of the open page closes it.
        Press("TestUI");
        Assert.False(Overlay.isMenuSelected);
    }

    [Fact]
    public void A_number_field_of_the_developer_overlay_ignores_typed_characters_that_make_no_number()
    {
        Overlay.isShown = true;
        Press("TestUI");
        Press("0");
        // The "a" is dropped and "123" remains. The minus sign typed behind it is ignored too.
        _game.World.Input.Type("12a3");
        _game.World.Play(0.1);
        _game.World.Input.Type("-");
        _game.Press(Key.Enter);
        Assert.NotNull(Find("123"));

        Press(".0");
        _game.Press(Key.Backspace);
        _game.Press(Key.Backspace);
        _game.World.Input.Type("2.5");
        _game.Press(Key.Enter);
        Assert.NotNull(Find("2.5"));
    }

    [Fact]
    public void The_developer_overlay_tests_the_server_and_switches_between_players()
    {
        Overlay.isShown = true;
        Press("CoreServer");
        Press("Echo");
        _game.Until(() => Find("echo success") is not null);

        Press("Player");
        var before = Find("ID: ")!.Text["ID: ".Length..];
        Rosettes.AddAmount(7);
        _game.Save();
        // Both objects are fetched before the switch and checked after it, so the test demands
        // that these very instances are emptied.
        var player = Get<PaxUserModel>();
        var records = Get<PaxGameDynamicModel>();
        player.freeSpins["DAILY"] = 1;
        player.LawyerExchangeIds.Add("ROSE");
        records.SetStatistic("WALKS", new StatisticsDynamicModel());
        Press("Register");
        Assert.NotEqual(before, Restarted());
        Assert.Equal(0, Rosettes.GetAmount());
        Assert.Equal((false, 0, null),
            (player.freeSpins.ContainsKey("DAILY"), player.LawyerExchangeIds.Count, records.GetStatistic("WALKS")));

        // The field still contains the first player's id. He gets his own practice back.
        Press("Relogin");
        Assert.Equal(before, Restarted());
        Assert.Equal(7, Rosettes.GetAmount());
    }

    /// <summary>
    /// Resolved anew at each access, so that the amount comes from the services of the current game
    /// scene.
    /// </summary>
    private PaxCurrencyController Rosettes => Get<CurrencyService>().TokensController;
    private T Get<T>() where T : notnull => _game.World.Scenes.Find("Game")!.Services!.Resolve<T>();

    private string Restarted()
    {
        // First waits until the old game has stopped. Without that, UntilPlaying could return
        // while the previous player's game is still running.
        _game.Until(() => !_game.IsPlaying).UntilPlaying();
        Overlay.isShown = true;
        _game.World.Play(0.1);
        return Find("ID: ")!.Text["ID: ".Length..];
    }

    [Fact]
    public void The_developer_overlay_buys_a_pack_without_the_shop()
    {
        Overlay.isShown = true;
        Press("InApp");
        Press("▷ InApps");
        Press("starter_pack(starter_pack)");
        _game.World.Play(1);
        Assert.NotNull(Find("InApp in process"));
        // The confirmation is pressed through the game, since the Press method of this class
        // searches the labels of the overlay alone.
        _game.Press("StoreConfirm");
        _game.Until(() => Find("InApp success") is not null);
    }

    private void Hold(double seconds, float movedBy)
    {
        var input = _game.World.Input;
        input.Move(new Vector2(300, 500));
        input.Press();
        // The movement falls in the middle of the hold, so each half lasts half the given time.
        _game.World.Play(seconds / 2);
        input.Move(new Vector2(300 + movedBy, 500));
        _game.World.Play(seconds / 2);
        input.Release();
        _game.World.Play(0.1);
    }

    private void Press(string text)
    {
        // Keeps consecutive taps at least this long apart. The label is looked up after the wait,
        // so the tap goes to its current place.
        _game.World.Play(Pointer.CalmSeconds);
        var area = Find(text)!.Object.Area!;
        _game.Tap(area.ToScreen(area.Rect.Center), thenSeconds: 0.1);
    }

    /// <summary>
    /// The text must match exactly unless it ends with a space, in which case it is a prefix: "ID:
    /// " finds "ID: 42", but "0" doesn't find "0.5". The first match counts, and null means that
    /// there is none.
    /// </summary>
    private Label? Find(string start) => Overlay.Object.GetAllBelow<Label>().FirstOrDefault(label =>
        label.Text == start || start.EndsWith(' ') && label.Text.StartsWith(start));
}
