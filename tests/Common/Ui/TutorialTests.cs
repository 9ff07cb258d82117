using Pax.Engine;
using Pax.Tests.Game.Start;
using Torvane.Cameras;
using Torvane.UI;

namespace Pax.Tests.Ui;

/// <summary>Tests when guides start and end, with guides of its own in place of the game's.</summary>
public sealed class TutorialTests : IDisposable, ITutorialControllerRepository
{
    private readonly PlayedGame _game = new PlayedGame().UntilPlaying();
    private readonly TutorialProgressService _progress = new();
    private readonly TutorialsSystem _tutorials;
    private readonly Services _services;

    public TutorialTests()
    {
        _services = _game.World.Scenes.Find("Game")!.Services!;
        _tutorials = new TutorialsSystem(_game.World, this, _progress, _services.Resolve<TxtCommandEngine>(),
            _services.Resolve<ITxtEventService>(), Select, _services.Resolve<ICameraService>());
        _services.Fill(_tutorials);
        _game.World.Play(2);
    }

    private ISelectService Select => _services.Resolve<ISelectService>();

    public void Dispose() => _game.Dispose();

    public IReadOnlyList<TutorialController> GetTutorialControllers() =>
    [
        new("WITHOUT_CONDITIONS", "WAIT 1", null),
        new("BROKEN", "WAIT 1", new Conditions(() => throw new InvalidOperationException())),
        new("LATER", "WAIT 1", new Conditions(() => _progress.IsCompleted("FIRST"))),
        new("FIRST", "WAIT 1", new Conditions(() => true)),
        new("DONE_BEFORE", "WAIT 1", new Conditions(() => true, () => true)),
    ];

    [Fact]
    public void Guides_start_when_their_conditions_hold_and_the_last_one_unlocks_taps()
    {
        _tutorials.Initialize();
        Assert.False(_tutorials.TryStartAnyTutorial());
        Assert.False(_progress.IsCompleted("DONE_BEFORE"));
        _tutorials.Enable();
        Assert.True(_tutorials.TryStartAnyTutorial());
        Assert.Equal("FIRST", _tutorials.ActiveTutorial?.Id);
        Assert.False(_tutorials.TryStartTutorial("LATER"));
        _game.World.Play(1.5);
        Assert.Equal("LATER", _tutorials.ActiveTutorial?.Id);
        Assert.NotNull(Select.ObjectNameFilter);
        _game.World.Play(1);
        Assert.Equal(["DONE_BEFORE", "FIRST", "LATER"], _progress.GeneratePersistentData().completedTutorials);
        Assert.Null(Select.ObjectNameFilter);
        Assert.False(_tutorials.TryStartAnyTutorial());
        Assert.Contains("BROKEN", Assert.Single(_game.Problems));
    }

    [Fact]
    public void A_guide_that_runs_at_the_end_of_the_game_is_not_completed_and_unlocks_taps()
    {
        _tutorials.Initialize();
        _tutorials.Enable();
        _tutorials.TryStartTutorial("FIRST");
        _tutorials.Dispose();
        Assert.Equal((false, null), (_tutorials.IsAnyTutorialRunning, Select.ObjectNameFilter));
        _game.World.Play(2);
        Assert.False(_progress.IsCompleted("FIRST"));
    }

    private sealed class Conditions(Func<bool> starts, Func<bool>? isDone = null) : TutorialConditions
    {
        public override bool ShouldStart() => starts();
        public override bool ShouldBeCompleted() => isDone?.Invoke() ?? false;
    }
}
