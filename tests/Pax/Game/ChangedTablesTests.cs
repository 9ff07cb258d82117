using Newtonsoft.Json.Linq;
using Pax.Tests.Game.Start;
using Pax.Tests.People;

namespace Pax.Tests.Game;

/// <summary>Tests saves that are loaded by a version of the game with other tables.</summary>
public sealed class ChangedTablesTests : IDisposable
{
    private const string Office = "CONSULTATION_01", NewOffice = "CONSULTATION_02";

    private readonly TestFolder _folder = new();
    private Practice _practice;

    public ChangedTablesTests() => _practice = new Practice(_folder.FullName);

    public void Dispose()
    {
        _practice.Dispose();
        _folder.Dispose();
    }

    [Theory]
    [InlineData(36000)]
    [InlineData(0)]
    public void A_saved_build_finishes_normally_if_its_duration_in_the_game_data_has_since_been_shortened(int seconds)
    {
        Furnish(Office);
        Restart(("zones", Lasting(90000)));
        _practice.Do(() =>
        {
            foreach (var id in new[] { Office, NewOffice })
            {
                _practice.Office(id).Build.LevelUp();
                _practice.Office(id).Build.Tick(40000);
            }
        });
        var changed = Lasting(seconds);
        Restart(("zones", changed));
        _practice.World.Play(0.1);
        Check();
        Restart(("zones", changed));
        Check();

        static JObject Lasting(int seconds) => new(new[] { Office, NewOffice }.Select(id =>
            new JProperty(id, new JObject(new JProperty("buildDuration", new JArray(seconds))))));

        void Check()
        {
            Assert.Equal("level 2, furniture 1 at 0, 3 stars, 3 chairs", Describe(Office));
            Assert.Equal("level 1, furniture 0 at 0.2, 0 stars, 2 chairs", Describe(NewOffice));
            Assert.Equal((2, 1), (_practice.Get<StatisticsSystem>().GetInt(Office), _practice.Get<StatisticsSystem>().GetInt(NewOffice)));
            Assert.Empty(_practice.Problems);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_furniture_level_added_to_the_game_data_while_the_room_is_being_upgraded_counts_as_bought(bool hasAnotherPrize)
    {
        Furnish(Office);
        _practice.Do(_practice.Office().Build.LevelUp);
        (string, JObject)[] changed =
        [
            ("improvements", JObject.Parse("""{"CONSULTATION_01_T1_ADD_SLOT": {"maxLevel": 4}}""")),
            ("improvementTiers", JObject.Parse(hasAnotherPrize ? """
                {"CONSULTATION_01_T1": {"progressPrizes": [0.2, 0.5, 0.9, 1], "prize": [1, 1, 1, 1], "prizeResource": ["gems", "gems", "gems", "gems"]}}
                """ : "{}")),
        ];
        Restart(changed);
        _practice.Until(() => _practice.Office().model.level == 2);
        for (var start = 0; start < 2; start++)
        {
            Assert.Equal("level 2, furniture 1 at 0, 3 stars, 4 chairs", Describe(Office));
            Restart(changed);
        }
        Furnish(Office);
        Assert.Equal(6, _practice.Get<IPrestigeService>().CurrentPrestige);
    }

    [Fact]
    public void A_room_whose_saved_furniture_is_a_level_behind_gets_the_furniture_of_its_own_level()
    {
        Furnish(Office);
        _practice.Office().model.level = 2;
        Restart();
        Assert.Equal("level 2, furniture 1 at 0, 3 stars, 3 chairs", Describe(Office));
    }

    [Fact]
    public void Furnishing_a_room_again_brings_no_stars_after_its_furniture_was_replaced_in_the_game_data()
    {
        Furnish(Office);
        var others = new JArray(new[] { "DESK", "BASKET", "BOOKSHELF", "ADD_SLOT" }.Select(piece => $"{NewOffice}_T1_{piece}"));
        Restart(("improvementTiers", new JObject(new JProperty("CONSULTATION_01_T1", new JObject(new JProperty("improvements", others))))));
        Furnish(Office);
        Assert.Equal(3, _practice.Get<IPrestigeService>().CurrentPrestige);
    }

    /// <summary>The player has received one of the prizes for level 3.</summary>
    [Fact]
    public void A_saved_room_above_the_highest_level_in_the_game_data_counts_as_complete_and_gives_no_star_twice()
    {
        for (var level = 2; level <= 3; level++)
        {
            Furnish(Office);
            _practice.Build(Office, level);
        }
        _practice.Office().Improvements.SetLastPrizeGiven(0);
        var changed = JObject.Parse(
            """{"CONSULTATION_01": {"maxLevel": 2, "improvementTiers": ["CONSULTATION_01_T1", "CONSULTATION_01_T2"]}}""");
        for (var start = 0; start < 2; start++)
        {
            Restart(("zones", changed));
            Furnish(Office);
            Assert.Equal((6, true), (_practice.Get<IPrestigeService>().CurrentPrestige, _practice.Office().IsComplete));
            Assert.Equal("level 3, furniture 1 at 1, 6 stars, 3 chairs", Describe(Office));
        }
    }

    /// <summary>The case ends as with a bonus that finishes it at once, and the lawyer greets her next client as usual.</summary>
    [Fact]
    public void A_saved_case_is_won_at_once_if_its_duration_in_the_game_data_has_since_been_shortened()
    {
        var lawyer = _practice.HireFor();
        _practice.Until(() => lawyer.ZoneTimedJob!.CurrentJob is { Progress: > 0.5f });
        var moneyAfterCase = _practice.Money.GetAmount() + _practice.Office().GetReward();
        Restart(("treatments", JObject.Parse("""{"CONSULTATION": {"baseDuration": 5}}""")));
        _practice.World.Play(0.1);
        Assert.Equal(moneyAfterCase, _practice.Money.GetAmount(), 0.1);
        _practice.Until(() => _practice.Office().HasClient);
        _practice.World.Play(0.5);
        Assert.Equal("Greet", LongRun.StateOf(_practice.Office().Lawyer!));
        Assert.Empty(_practice.Problems);
    }

    private string Describe(string id)
    {
        var room = _practice.Office(id);
        return $"level {room.model.level}, furniture {room.Improvements.TierIndex} at {room.Improvements.Progress:0.#}, " +
            $"{room.Improvements.GetImprovementStars()} stars, {room.GetActiveChairsCount} chairs";
    }

    private void Furnish(string id)
    {
        _practice.Furnish(id);
        _practice.World.Play(4);
    }

    private void Restart(params (string Table, JObject Rows)[] changes)
    {
        _practice.Save();
        _practice.Dispose();
        var tables = new JObject(changes.Select(change => new JProperty(change.Table, change.Rows)));
        _practice = new Practice(new PlayedGame(_folder.FullName, tables: tables).UntilPlaying());
    }
}
