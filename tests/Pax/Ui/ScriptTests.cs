using Pax.Engine;
using Pax.Tests.Game.Start;
using Torvane.Cameras;
using Torvane.UI;

namespace Pax.Tests.Ui;

public sealed class ScriptTests : IDisposable
{
    private readonly PlayedGame _game = new PlayedGame().UntilPlaying();
    private readonly Services _services;
    private readonly TxtCommandEngine _engine;
    private bool _hasEnded;

    public ScriptTests()
    {
        _services = _game.World.Scenes.Find("Game")!.Services!;
        _engine = _services.Resolve<TxtCommandEngine>();
        _game.World.Play(2);
    }

    public void Dispose() => _game.Dispose();

    private ISelectService Select => _services.Resolve<ISelectService>();
    private void Run(params string[] lines) => _engine.Launch(string.Join('\n', lines), () => _hasEnded = true, "TEST");
    private void Happens(string eventName) => _services.Resolve<ITxtEventService>().SendEvent(eventName);

    [Fact]
    public void Lines_run_in_order_and_what_is_wrong_with_one_costs_only_that_line()
    {
        Run("// a note", "", "wait 1", "SHOUT", "SCROLL", "WAIT_EVENT NOW maybe", "\tWAIT 1\r", "WAIT_EVENT DONE");
        Assert.Equal(3, _game.Problems.Count);
        Assert.Contains("Line 4", _game.Problems[0]);

        _game.World.Play(1.9);
        Happens("DONE");
        _game.World.Play(0.3);
        Assert.False(_hasEnded);
        Happens("DONE");
        _game.World.Play(0.1);
        Assert.True(_hasEnded);
    }

    [Fact]
    public void An_event_that_came_before_counts_only_for_who_looks_back()
    {
        Happens("EARLY");
        Run("WAIT_EVENT EARLY false CHECK_HISTORY", "WAIT_MULTI_EVENT EARLY LATE");
        _game.World.Play(1);
        Assert.False(_hasEnded);
        Happens("LATE");
        _game.World.Play(0.1);
        Assert.True(_hasEnded);
    }

    [Fact]
    public void A_second_script_ends_the_first_whose_commands_are_told()
    {
        var ended = new List<string>();
        _engine.Launch("WAIT_EVENT NEVER", () => ended.Add("first"), "A");
        _engine.Launch("WAIT 0.1", () => ended.Add("second"), "B");
        _game.World.Play(1);
        Happens("NEVER");
        _game.World.Play(1);
        Assert.Equal(["second"], ended);
    }

    [Fact]
    public void Only_the_pointed_at_button_takes_a_tap_until_its_event_comes()
    {
        _game.World.Scenes.Find("Game")!.AddChild("Window").Add<Canvas>(canvas => (canvas.HasOwnOrder, canvas.Order) = (true, 900));
        var ui = new Layout(_game.World.Scenes.FindObject("Window")!);
        var pressed = new List<string>();
        foreach (var (name, x) in new[] { ("Right", 120f), ("Wrong", -120f) })
            ui.Button(name, "UI_YES", () => { pressed.Add(name); Happens($"PRESSED/{name}"); }).At(Points.Middle, Points.Middle, x, 0);
        _game.World.Play(0.1);

        Run("CLICK Right PRESSED/Right", "WAIT 1");
        _game.World.Play(0.5);
        _game.Press("Wrong");
        Assert.Empty(pressed);
        _game.Press("Right", thenSeconds: 0.2);
        _game.Press("Right", thenSeconds: 0.2);
        Assert.Equal(["Right"], pressed);
        _game.World.Play(2);
        Assert.True(_hasEnded);
    }

    [Fact]
    public void A_button_that_never_comes_leaves_everything_free_and_is_found_once_it_does()
    {
        Run("CLICK Missing _");
        _game.World.Play(2);
        Assert.Equal(TxtCommandEngine.Nothing, Select.ObjectNameFilter);
        _game.World.Play(4);
        Assert.Null(Select.ObjectNameFilter);

        _game.World.Scenes.Find("Game")!.AddChild("Missing").Position = _services.Resolve<ICameraService>().ViewportToWorldPoint(new(0.5f));
        _game.World.Play(1.5);
        Assert.Equal("Missing", Select.ObjectNameFilter);
        Happens("Missing");
        _game.World.Play(1.2);
        Assert.True(_hasEnded);
    }

    [Fact]
    public void A_tap_completes_a_line_the_next_one_dismisses_it_and_the_speaker_goes_with_the_script()
    {
        Run("CHARACTER POPPY LEFT", "SAY UI_NOBODY_WROTE_THIS_LINE_YET_BUT_IT_IS_LONG_ENOUGH", "SAY SHORT wow");
        _game.World.Play(1.5);
        Assert.True(_game.Sees("Character_POPPY"));
        var text = _game.World.Scenes.FindObject("SpeechBox/Line/Text")!.Get<Label>()!;
        Assert.InRange(text.VisibleCharacters, 5, 50);

        _game.Tap(new(270, 480));
        Assert.Equal(-1, text.VisibleCharacters);
        Assert.Contains("LONG_ENOUGH", text.Text);
        _game.Tap(new(270, 480), thenSeconds: 1.5);
        Assert.Contains("SHORT", text.Text);
        _game.Tap(new(270, 480), thenSeconds: 1);
        Assert.True(_hasEnded);
        Assert.Equal((false, false), (_game.Sees("SpeechBox"), _services.Resolve<IDialogService>().IsVisible));
    }
}
