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
    public void A_game_can_use_its_own_row_classes_with_additional_columns()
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
    public void The_content_check_reports_buildings_without_values_for_their_levels()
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
    public void The_main_character_exists_from_the_start_and_is_not_listed_with_the_others()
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
    public void A_server_reply_empties_an_inventory_only_if_it_contains_an_empty_list_of_slots()
    {
        Reply("""{"inventories":{"bag":{"id":"bag","slots":[{"position":2,"itemId":"rope"}]}}}""");
        var bag = _data.GetInventory("bag")!;
        Reply("""{"inventories":{"bag":{"id":"bag","level":1}}}""");
        Assert.Equal((1, "rope"), (bag.level, bag.GetSlotByPosition(2).itemId));
        Reply("""{"inventories":{"bag":{"id":"bag","slots":[]}}}""");
        Assert.Equal(0, bag.Count());
    }

    [Fact]
    public void A_later_server_reply_updates_a_chest_that_the_game_already_has()
    {
        Reply("""{"playerChests":{"c":{"id":"c"}}}""");
        Reply("""{"playerChests":{"c":{"id":"c","arena":"A"}}}""");
        Assert.Equal("A", _data.GetPlayerChest("c")!.arena);
    }

    [Fact]
    public void A_server_reply_replaces_or_clears_the_inbox_and_the_friends_only_if_it_contains_them()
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
