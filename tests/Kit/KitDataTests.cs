using Pax.Engine;
using Pax.Tests.Online;
using torvane.json;
using Torvane.Core;
using Torvane.Kit;
using Torvane.Online;

namespace Pax.Tests.Kit;

public sealed class KitDataTests : IDisposable
{
    private sealed class OwnItem : ItemStaticModel { public int shine = 1; }
    private sealed class OwnQuestGroup : QuestGroupStaticModel { public string song = ""; }

    private sealed class OwnTables(World world, IJsonSystem json, IAnalyticsProvider analytics) : KitStaticModel(world, json, analytics)
    {
        public override ITable<OwnItem> items { get; } = new Table<OwnItem>();
        public override ITable<OwnQuestGroup> questGroups { get; } = new Table<OwnQuestGroup>();
    }

    private readonly World _world = new();
    private readonly JsonSystem _json = new();
    private readonly KitDynamicModel _data;

    public KitDataTests() => _data = new KitDynamicModel(_world, _json);

    public void Dispose() => _world.Dispose();

    private void Reply(string dynamicData) => _json.PopulateObject(dynamicData, _data);

    [Fact]
    public void A_game_puts_its_own_rows_in_place_of_any()
    {
        var tables = new OwnTables(_world, _json, new SentEvents());
        _json.PopulateObject("""
            {"items":{"bell":{"id":"bell","shine":7}},"questGroups":{"daily":{"song":"waltz"}},"arenas":{"park":{"min_elo":3}}}
            """, tables);

        Assert.Equal(7, tables.items["bell"].shine);
        Assert.Same(tables.items["bell"], tables.GetItem("bell"));
        Assert.Equal("waltz", Assert.IsType<OwnQuestGroup>(((IGameStaticModel)tables).GetQuestGroup("daily")).song);
        Assert.Contains("\"shine\":7", tables.GetSerializedItemData());

        tables.SetItem("rope", new ItemStaticModel());
        Assert.Equal(["bell", "rope"], tables.Items);
        Assert.Null(tables.GetItem("rope"));
        tables.Clear();
        Assert.True(tables.IsEmpty);
    }

    [Fact]
    public void A_building_needs_a_value_for_each_level()
    {
        using var content = new TestFolder();
        content.Write("tables/buildings.json", "{\"HUT\":{\"build_cost_1\":[]}}");
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });
        var report = new ContentReport(world);
        new BuildingsCheck().Run(report);
        Assert.Contains("tables/buildings.json:1: build_cost_1 of HUT must be a list with at least one value", report.Faults);
        Assert.DoesNotContain(report.Faults, fault => fault.StartsWith("src/Kit"));
    }

    [Fact]
    public void The_main_character_is_there_from_the_start_and_listed_with_no_other()
    {
        var main = _data.GetMainCharacter()!;
        Reply("""{"main_player":{"level":4}}""");
        Assert.Equal(4, main.level);

        Reply("""{"characters":{"CAT":{"id":"CAT"},"MAIN_PLAYER":{"level":5,"id":"MAIN_PLAYER"}}}""");
        Assert.Same(main, _data.GetMainCharacter());
        Assert.Equal(5, main.level);
        Assert.Equal(["CAT"], _data.Characters);
        Assert.Equal(2, _data.GetCharacterCount());

        _data.Clear();
        Assert.Null(_data.GetMainCharacter());
        Assert.Equal(-1, _data.GetProgressLevel("none"));
    }

    [Fact]
    public void A_bag_is_emptied_only_by_an_empty_list()
    {
        Reply("""{"inventories":{"bag":{"id":"bag","slots":[{"position":2,"itemId":"rope"}]}}}""");
        var bag = _data.GetInventory("bag")!;
        Reply("""{"inventories":{"bag":{"id":"bag","level":1}}}""");
        Assert.Equal((1, "rope"), (bag.level, bag.GetSlotByPosition(2).itemId));
        Reply("""{"inventories":{"bag":{"id":"bag","slots":[]}}}""");
        Assert.Equal(0, bag.Count());
    }

    [Fact]
    public void A_chest_that_nobody_opens_can_be_sent_again()
    {
        Reply("""{"playerChests":{"c":{"id":"c"}}}""");
        Reply("""{"playerChests":{"c":{"id":"c","arena":"A"}}}""");
        Assert.Equal("A", _data.GetPlayerChest("c")!.arena);
    }

    [Fact]
    public void Inbox_and_friends_are_replaced_or_cleared_by_a_reply_that_carries_them()
    {
        Reply("""{"inbox":{"message_count":2,"messages":{"m":{"type":" gacha "}}}}""");
        Assert.Equal(MessageType.GACHA, _data.GetInbox()!.messages["m"].GetType());
        Reply("""{"inbox":{"message_count":1},"friends":{"friends":{"a":{}}},"suggested_friends":{"friends":{"b":{}}}}""");
        Assert.Empty(_data.GetInbox()!.messages);
        Reply("""{"friends":{"friends":{"c":{}}}}""");
        Assert.Equal(["c", "b"], [.. _data.friends!.friends.Keys, .. _data.suggested_friends!.friends.Keys]);
        Reply("""{"inbox":null,"friends":null,"suggested_friends":null}""");
        Assert.Equal((null, null, null), (_data.GetInbox(), _data.friends, _data.suggested_friends));
    }
}
