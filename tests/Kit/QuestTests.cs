/*
 * Covers quest completion events, reading of quest table rows and the linking of quests to groups.
 * The first two tests work on models directly, while the last uses two warehouses, where the group
 * warehouse looks up quests in the quest warehouse.
 */
using Pax.Engine;
using torvane.json;
using Torvane.Core;
using Torvane.Frameworks.Quests.Warehouses;
using Torvane.Kernel;
using Torvane.Messaging;

namespace Pax.Tests.Kit;

public sealed class QuestTests
{
    [Fact]
    public void The_completion_of_a_quest_is_reported_once_and_not_if_it_was_completed_before()
    {
        var json = new JsonSystem();
        using var bus = new MessageBusController(new MessageBus());
        var told = new List<string>();
        bus.SubscribeToGlobalBus<EventQuestCompleted>(done => told.Add(done.IdQuestCompleted));
        // This quest is already complete when it is first subscribed, so it must not be reported.
        var old = json.DeserializeObject<QuestDynamicModel>("""{"id":"old","is_completed":true}""")!;
        var running = new QuestDynamicModel { id = "running" };

        void AfterReply()
        {
            // Runs three times on the same models, so repeated calls must not stack subscriptions,
            // or "running" would be told more than once.
            old.InitSubscriptions(bus);
            running.InitSubscriptions(bus);
        }

        AfterReply();
        AfterReply();
        // Populating writes into the existing instance, so its subscription survives and the
        // change from false to true is reported. Setting true again below is no change and stays
        // silent.
        json.PopulateObject("""{"is_completed":true}""", running);
        AfterReply();
        running.is_completed = true;
        running.is_claimed = true;

        Assert.Equal(["running"], told);
    }

    [Fact]
    public void A_quest_returns_default_values_where_the_lists_of_its_table_row_are_too_short()
    {
        var quest = new Quest(
            new QuestStaticModel
            {
                goal_check = ["A", "B", "C"],
                goal_context = ["Global", "local", "?"],
                reward_resource = ["money"],
                reward_gacha = "none",
            },
            new QuestDynamicModel { progress = [1, 2] });

        // Index 2 lies past the two stored values and -1 before them; both give 0 instead of
        // throwing.
        Assert.Equal([1, 2, 0, 0], new[] { 0, 1, 2, -1 }.Select(quest.GetProgress));
        // Letter case is ignored, and both the unknown "?" and the missing index 3 give NONE.
        Assert.Equal(
            [EContext.GLOBAL, EContext.LOCAL, EContext.NONE, EContext.NONE], new[] { 0, 1, 2, 3 }.Select(quest.GetContext));
        Assert.Equal(("C", "none"), (quest.GetCheckType(2), quest.GetCheckType(3)));
        Assert.Equal(("", 0), (quest.GetVisualProgress(0), quest.GetTargetValue(0)));
        Assert.Equal(("money", "none"), (quest.GetResourceRewardId(0), quest.GetResourceRewardId(1)));
        Assert.Equal(0, quest.GetResourceRewardAmount(0));
        // The text "none" counts as having no reward.
        Assert.False(quest.HasRewardGacha);
    }

    [Fact]
    public void A_quest_group_receives_its_quests_even_if_they_are_registered_later()
    {
        using var world = new World();
        var quests = new QuestsWarehouse(world);
        var groups = new QuestsGroupsWarehouse(world, quests);
        // The repeated "a" must yield a single entry in the group.
        var group = new QuestGroup(new QuestGroupStaticModel(), new QuestGroupDynamicModel { quests = ["a", "b", "a"] });

        groups.Register("G", group);
        // False means that quests are still missing; the group stays pending, so a later call can
        // complete it.
        Assert.False(groups.ResolvePending());
        foreach (var id in new[] { "b", "a" })
            quests.Register(id, new Quest(new QuestStaticModel(), new QuestDynamicModel { id = id }));

        Assert.True(groups.ResolvePending());
        Assert.Equal(["a", "b"], group.Quests.Keys.Order());
    }
}
