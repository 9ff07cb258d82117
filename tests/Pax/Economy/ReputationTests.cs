using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Cameras;
using Torvane.UI;

namespace Pax.Tests.Economy;

public sealed class ReputationTests : IDisposable
{
    private readonly TestEconomy _economy = new();
    private readonly PaxPrestigeService _stars;
    private readonly ReputationSystem _reputation;

    public ReputationTests()
    {
        _stars = _economy.Services.Resolve<PaxPrestigeService>();
        _reputation = _economy.Services.Resolve<ReputationSystem>();
    }

    public void Dispose() => _economy.Dispose();

    [Theory]
    [InlineData(new[] { 0, 10, 30, 60 }, 0, 0, 0, 10, 0)]
    [InlineData(new[] { 0, 10, 30, 60 }, 10, 1, 0, 20, 0)]
    [InlineData(new[] { 0, 10, 30, 60 }, 29, 1, 19, 20, 0.95f)]
    [InlineData(new[] { 0, 10, 30, 60 }, 75, 3, 15, 0, 1)]
    [InlineData(new[] { 5, 15, 15, 40 }, 9, 0, 9, 10, 0.9f)]
    [InlineData(new[] { 5, 15, 15, 40 }, 10, 2, 0, 25, 0)]
    public void The_reputation_level_is_computed_from_the_stars(int[] required, int stars, int level, int since, int needed, float progress)
    {
        _economy.City.Data.GetReputationModel()!.starsRequired = required;
        _economy.Counters.AddFloat(PaxPrestigeService.BonusName, stars);
        Assert.Equal(new ReputationLevel(level, level + 1, progress, since, needed), _reputation.GetReputationLevel());
    }

    [Fact]
    public void Each_new_star_raises_an_event_but_stars_from_before_the_start_do_not()
    {
        var news = new List<string>();
        _reputation.LevelChanged += level => news.Add($"reputation {level.visualLevel}");
        _reputation.ProgressChanged += level => news.Add($"{level.localProgressAmount} of {level.localTargetProgressAmount}");
        _economy.Counters.AddFloat(PaxPrestigeService.BonusName, 3);
        _reputation.Initialize();
        _reputation.Refresh();
        for (var star = 0; star < 3; star++)
        {
            _stars.AddStar();
            _reputation.Refresh();
        }
        _reputation.Refresh();
        Assert.Equal(["4 of 5", "reputation 2", "1 of 9"], news);
        Assert.Equal(["ui_get_star", "ui_get_star", "ui_get_star"], _economy.Sounds);
    }

    [Fact]
    public void The_nearest_rank_is_used_if_the_table_has_none_for_the_number_of_stars()
    {
        _economy.City.Data.prestigeRanks.Clear();
        _economy.City.Data.prestigeRanks.Add("RANK_1", new PrestigeRankStaticModel { id = "RANK_1", range = [0, 3] });
        _economy.City.Data.prestigeRanks.Add("RANK_2", new PrestigeRankStaticModel { id = "RANK_2", range = [3, 8] });
        string[] ranks = ["RANK_1 RANK_2", "RANK_2 ", "RANK_2 ", "RANK_2 "];
        Assert.Equal(ranks, new[] { 3, 1, 6, 5 }.Select(more =>
        {
            _economy.Counters.AddFloat(PaxPrestigeService.BonusName, more);
            return $"{_stars.GetCurrentRank().id} {_stars.GetNextRank()?.id}";
        }));
        Assert.Equal(["prestigeRanks has no rank for 10 stars, so RANK_2 is used"], _economy.City.Errors);
    }

    /// <summary>From 0 of 5 stars to 3 of 11, with a whole level in between.</summary>
    [Fact]
    public void The_reputation_bar_fills_level_by_level_when_many_stars_arrive_at_once()
    {
        using var practice = new Game.Practice();
        practice.World.Play(0.1);
        practice.Get<StatisticsSystem>().AddFloat(PaxPrestigeService.BonusName, 17);
        practice.Do(practice.Get<ReputationSystem>().Refresh);
        var bar = practice.World.Scenes.FindObject("ReputationBar")!.Get<Torvane.UI.ProgressBar>()!;
        var stars = practice.World.Scenes.FindObject("ReputationStars")!.Get<Label>()!;
        var seen = new List<string>();
        for (var i = 0; i < 250; i++)
        {
            practice.World.Step(0.02f);
            var level = bar.Label.Text;
            var count = stars.Text.Split(' ')[^1];
            if (seen.LastOrDefault() != $"{level}: {count}") seen.Add($"{level}: {count}");
        }
        Assert.Equal(
            [.. Enumerable.Range(0, 6).Select(star => $"Rep. 1: {star}/5"), .. Enumerable.Range(0, 10).Select(star => $"Rep. 2: {star}/9"),
                .. Enumerable.Range(0, 4).Select(star => $"Rep. 3: {star}/11")], seen);
        Assert.Equal(practice.Get<ReputationSystem>().GetReputationLevel().normalizedProgress, bar.Value, 0.001f);
    }

    /// <summary>Two levels follow each other, so the lock must last until the second celebration has ended.</summary>
    [Fact]
    public void Rooms_cannot_be_tapped_while_a_new_reputation_level_is_celebrated()
    {
        using var practice = new Practice();
        Star(practice, 5);
        Assert.False(IsFree(practice));
        practice.World.Play(0.4);
        Assert.False(practice.Game.Hears("evolution_stinger"));
        practice.World.Play(0.2);
        Assert.True(practice.Game.Hears("evolution_stinger"));
        Star(practice, 9);
        practice.World.Play(0.6);
        Assert.False(IsFree(practice));
        practice.World.Play(0.6);
        Assert.True(IsFree(practice));
        Assert.True(practice.Game.Sees("ReputationLevelUpPopup"));
        Assert.Empty(practice.Problems);
    }

    [Theory]
    [InlineData(2, 540, 960)]
    [InlineData(10, 540, 960)]
    [InlineData(10, 960, 720)]
    public void The_popup_of_a_new_reputation_level_has_room_for_everything_that_the_level_unlocks(int level, int width, int height)
    {
        using var practice = new Practice(new PlayedGame(width: width, height: height).UntilPlaying());
        practice.CloseMenus();
        foreach (var research in practice.Get<InvestigationSystem>().Investigations)
            research.LoadPersistentData(new() { level = research.row.requiredReputationLevel.Count(needed => needed < level) });
        practice.Get<ReputationLevelUpPopupController>().Show(practice.Get<IReputationSystem>().GetReputationLevel() with { visualLevel = level });
        practice.World.Play(1);
        var popup = practice.World.Scenes.FindAll<ReputationLevelUpPopup>()[0];
        var news = practice.World.Scenes.FindAll<ButtonBase>().Where(button => button.Name.StartsWith("ReputationNews_")).ToList();
        Assert.Equal(level == 10, news.Count > 6);
        var folder = popup.Popup!.Object.Area!.WorldCorners();
        foreach (var corner in news.SelectMany(button => button.Object.Area!.WorldCorners()))
            Assert.True(corner.X > folder[0].X && corner.X < folder[2].X && corner.Y > folder[0].Y && corner.Y < folder[2].Y);
        var title = popup.Popup.Tab.Object.Area!;
        var stars = practice.World.Scenes.FindObject("PrestigeTab")!.Area!;
        Assert.True(title.ToScreen(title.Rect.Max).Y < stars.ToScreen(stars.Rect.Min).Y);
    }

    [Fact]
    public void The_popup_of_a_new_reputation_level_lists_what_the_level_unlocks_and_which_research_is_required_first()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Get<ReputationLevelUpPopupController>().Show(practice.Get<IReputationSystem>().GetReputationLevel() with { visualLevel = 9 });
        practice.World.Play(1);
        var news = practice.World.Scenes.FindAll<ReputationLevelUpPopup>()[0].Object.GetAllBelow<Label>().ConvertAll(label => label.Text);
        Assert.Contains("Red carpet", news);
        Assert.Contains("<sprite name=locked> Courtroom manners", news);
        practice.Press("ReputationNews_0");
        Assert.Contains("Research first: ", practice.World.Scenes.FindObject("DetailPopup")!.FindBelow("Description")!.Get<Label>()!.Text);
    }

    [Fact]
    public void Rooms_can_be_tapped_again_after_the_celebration_of_a_level_fails_or_is_ended_by_a_restart()
    {
        using var practice = new Practice();
        practice.Get<PaxGameStaticModel>().reputationUpgrades["TOKEN_SHELVES"].name = null!;
        Star(practice, 14);
        Assert.True(IsFree(practice));
        Assert.Single(practice.Problems);

        Star(practice, 11);
        Assert.False(IsFree(practice));
        practice.World.SleepFor(86400);
        practice.Game.Until(() => !practice.Game.IsPlaying).UntilPlaying();
        Assert.True(IsFree(practice));
    }

    private static void Star(Practice practice, int count)
    {
        practice.Stars = count;
        practice.Do(practice.Get<ReputationSystem>().Refresh);
    }

    private static bool IsFree(Practice practice) =>
        practice.Get<ISelectService>().ObjectNameFilter is null && practice.Get<ICameraService>().WorldCamera.ListeningEvents;
}
