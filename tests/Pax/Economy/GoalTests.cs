using Autofac;
using Pax.Tests.Game;
using Torvane.Core;
using Torvane.Pax.Economy;

namespace Pax.Tests.Economy;

public sealed class GoalTests : IDisposable
{
    private readonly Practice _practice = new();

    public void Dispose() => _practice.Dispose();

    private PaxQuestSystem Goals => _practice.Get<PaxQuestSystem>();
    private StatisticsSystem Counters => _practice.Get<StatisticsSystem>();
    private QuestController Goal(string id) => Goals.ActiveQuestGroup!.Quests[id];
    private string Progress(string id) => Goal(id).model.visual_progress![0];

    private QuestController? Claim(string id)
    {
        (QuestController? Quest, bool IsAnswered) answer = default;
        _practice.Do(() => Goals.ClaimQuest(id, quest => answer = (quest, true)));
        _practice.Game.Until(() => answer.IsAnswered);
        return answer.Quest;
    }

    [Fact]
    public void Goals_follow_the_counters_and_each_that_is_collected_opens_the_next()
    {
        Assert.Equal(["MAIN_01", "MAIN_02", "MAIN_03"], Goals.ActiveQuestGroup!.Quests.Keys);
        Counters.SetInt("CONSULTATION_HEALED", 2);
        Goals.RefreshAllGroups();
        Assert.Equal(("2/3", false), (Progress("MAIN_01"), Goal("MAIN_01").IsCompleted));
        Assert.Null(Claim("MAIN_01"));

        Counters.SetInt("CONSULTATION_HEALED", 70);
        Goals.RefreshAllGroups();
        Assert.Equal(("3/3", true), (Progress("MAIN_01"), Goal("MAIN_01").IsCompleted));
        Counters.SetInt("CONSULTATION_HEALED", 1);
        Goals.RefreshAllGroups();
        Assert.Equal(("1/3", false), (Progress("MAIN_01"), Goal("MAIN_01").IsCompleted));

        Counters.SetInt("CONSULTATION_HEALED", 70);
        Counters.SetInt("CONSULTATION_01_STARS", 1);
        Assert.True(Claim("MAIN_01")!.model.is_claimed);
        Assert.Null(Claim("MAIN_01"));
        Assert.Equal(["MAIN_02", "MAIN_03", "MAIN_04"], Goals.ActiveQuestGroup!.Quests.Keys);
        Assert.Equal("1/2", Progress("MAIN_02"));
        Assert.Empty(_practice.Problems);
    }

    [Theory]
    [InlineData("MAIN_01", "Settle 3 consultations")]
    [InlineData("MAIN_03", "Open Consultation 2 for second opinions")]
    [InlineData("PUG_1", "Fetch with the van: 1 × Pug")]
    [InlineData("MAIN_30", "")]
    public void A_goal_says_what_it_asks_for(string id, string text) => Assert.Equal(text, Goals.GetQuestDescription(id));

    /// <summary>Designers make mistakes, and change their minds: the player's record may be older than the row.</summary>
    [Fact]
    public void A_goal_that_nobody_can_count_stays_where_it_is_and_one_that_asks_for_nothing_is_reached()
    {
        var (rows, records) = (_practice.Get<IGameStaticModel>(), _practice.Get<IGameDynamicModel>());
        Add("ODD", "CHECK_THE_SKY", 5);
        Add("NOTHING", "CHECK_STATISTIC", 0);
        records.SetQuestsGroup("TEST", new() { id = "TEST", template_id = "TEST", quests = ["ODD", "NOTHING", "GONE"] });
        _practice.Do(() => Goals.Initialize(["TEST"]));
        var quests = Goals.GetQuestGroup("TEST")!.Quests;
        Assert.Equal([("0/5", false), ("0/0", true)], quests.Values.Select(quest => (quest.model.visual_progress![0], quest.IsCompleted)));
        Assert.Equal(2, _practice.Problems.Count);

        void Add(string id, string check, int target)
        {
            rows.SetQuest(id, new Torvane.Pax.Game.PaxQuestStaticModel { id = id, goal_check = [check], goal_context = ["QUEST"], goal_value = [target] });
            records.SetQuest(id, new() { id = id, template_id = id, progress = [0, 0], visual_progress = ["0/7", "0/1"] });
        }
    }
}
