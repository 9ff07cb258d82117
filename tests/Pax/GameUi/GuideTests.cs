using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.UI;

namespace Pax.Tests.GameUi;

public sealed class GuideTests
{
    private const float Frame = 0.1f;

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void Who_taps_only_what_is_allowed_earns_money_within_three_minutes(int width, int height)
    {
        using var game = new PlayedGame(width: width, height: height, done: []);
        _ = new ObedientPlayer(game.World);
        PlayFirstGuides(game);
        var money = Get<CurrencyService>(game).MoneyController;
        var before = money.GetAmount();
        game.Until(() => money.GetAmount() > before, Frame);
        Assert.InRange(game.World.Clock.Time, 0, 180);
        Assert.Empty(game.Problems);

        // Nothing is locked any more.
        game.Press(Key.Escape);
        Assert.False(Get<PaxUISystem>(game).IsMenuOpen);
        Assert.Null(Get<ISelectService>(game).ObjectNameFilter);
    }

    /// <summary>Seconds since the start: among the first words, with the offer on the screen, between two guides, with the cushion.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(10)]
    [InlineData(13)]
    [InlineData(17.5)]
    public void A_guide_that_was_broken_off_is_played_to_its_end_the_next_time(double seconds)
    {
        using var folder = new TestFolder();
        using (var killed = new PlayedGame(folder.FullName, done: []))
        {
            _ = new ObedientPlayer(killed.World);
            killed.World.Play(seconds, Frame);
        }
        using var game = new PlayedGame(folder.FullName, done: []);
        _ = new ObedientPlayer(game.World);
        PlayFirstGuides(game);
        Assert.Single(Get<LawyersSystem>(game).HiredLawyers);
        Assert.Empty(game.Problems);
    }

    /// <summary>Each comes as soon as its time has come, to a player who closes what the one before has left open.</summary>
    [Fact]
    public void All_later_guides_can_be_played_to_their_end()
    {
        string[] first = ["INTRO", "ASSIGN_VETERINARY", "UPGRADE_OFFICE"];
        using var game = new PlayedGame(done: first).UntilPlaying();
        _ = new ObedientPlayer(game.World);
        var (tutorials, progress) = (Get<ITutorialsSystem>(game), Get<ITutorialProgressService>(game));
        var office = (OfficeRoomController)Get<IZonesSystem>(game).Find("CONSULTATION_01")!;
        var lawyers = Get<LawyersSystem>(game);
        lawyers.AddLawyer(lawyers.CreateLawyerForDraft("DRAFT")!, ignoreCapacityLimit: true);
        lawyers.AssignLawyerToOffice(lawyers.HiredLawyers[0], office);
        office.Build.LevelUp();
        office.Build.FinishBuildingProcess();
        for (var star = 0; star < 30; star++) Get<PaxPrestigeService>(game).AddStar();
        Get<CurrencyService>(game).TokensController.AddAmount(100);
        Get<ISkillsSystem>(game).Skills[0].Add(1);
        Get<InvestigationSystem>(game).Find("EMP_TRAINING_COUNT")!.LoadPersistentData(new() { level = 1 });

        string[] expected = ["NEEDS", "NEEDS_DELIVERY", "CONSUMABLES", "RESOURCES", "TOKENS", "TRAINING"];
        for (var seconds = 0; seconds < 400 && !expected.All(progress.IsCompleted); seconds++)
        {
            game.World.Play(1, Frame);
            if (!tutorials.IsAnyTutorialRunning && Get<PaxUISystem>(game).IsMenuOpen) game.Press(Key.Escape);
        }
        Assert.Equal(expected, expected.Where(progress.IsCompleted));
        Assert.Empty(game.Problems);
    }

    private static void PlayFirstGuides(PlayedGame game) =>
        game.UntilPlaying().Until(() => Get<ITutorialProgressService>(game).IsCompleted(nameof(eTutorial.UPGRADE_OFFICE)), Frame);

    private static T Get<T>(PlayedGame game) where T : notnull => game.World.Scenes.Find("Game")!.Services!.Resolve<T>();
}
