/*
 * Checks models that combine a fixed template with a saved record: inventories, characters,
 * buildings and statistics. The constructor sets up a world without scenes, its data and a
 * warehouse of items, and collects the log lines in _log. Items have to be registered in the
 * warehouse, since inventory records refer to them by id. The helpers below take comma-separated
 * text, which keeps each case short.
 */
using Newtonsoft.Json;
using Pax.Engine;
using torvane.buildings;
using torvane.json;
using Torvane.Core;
using Torvane.Kit;

namespace Pax.Tests.Kit;

using Torvane.RPG.Stats;

public sealed class TemplateModelTests : IDisposable
{
    private readonly World _world = new();
    private readonly List<string> _log = [];
    private readonly KitDynamicModel _data;
    private readonly ItemWarehouse _items;

    public TemplateModelTests()
    {
        _world.Log.Line += (_, text) => _log.Add(text);
        _data = new KitDynamicModel(_world, new JsonSystem());
        _items = new ItemWarehouse(_world);
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Names and values of stats are matched by position in their lists. The item is registered
    /// under its id before it is returned, so a bag or a test can find it again.
    /// </summary>
    private Item Item(string id, string template, int quantity = 1, string categories = "WEAPON", string stats = "", string values = "")
    {
        var record = new ItemDynamicModel
        {
            id = id, templateId = template, quantity = quantity, stats_modified = stats.Split(','),
            stats_modified_values = values.Split(','),
        };
        var item = new Item(new ItemStaticModel { id = template, type = "item", categories = categories.Split(',') }, record, _world);
        _items.Register(id, item);
        return item;
    }

    private Inventory Bag(string groups, params int[] sizes) => new(
        new InventoryStaticModel { id = "BAG", affect_owner = true, size = sizes, slot_groups = groups.Split(',') },
        new InventoryDynamicModel { id = "bag" }, _items, _data, _world);

    [Fact]
    public void Each_inventory_slot_accepts_its_category_and_items_of_one_template_form_one_stack()
    {
        var bag = Bag("WEAPON,SHIELD,ALL", 4, 6, 8);
        // The bag has 8 slots, the largest of its sizes. The groups are handed out in order and
        // the last one fills the rest: slot 0 takes weapons, slot 1 shields, and slots 2 to 7
        // anything.
        Assert.Equal("WEAPON SHIELD ALL ALL ALL ALL ALL ALL", string.Join<ItemCategory>(' ', bag.CategoriesAllowed));
        var sword = Item("1", "SWORD", 5);
        var axe = Item("2", "AXE");
        var shield = Item("3", "SHIELD", categories: "SHIELD");

        Assert.True(bag.AddItem(shield) && bag.AddItem(sword) && bag.AddItem(axe));
        // The axe is a weapon too, but slot 0 already holds the sword, so it goes to the first
        // slot for all categories.
        Assert.Equal((1, 0, 2), (bag.GetSlotPostion("3"), bag.GetSlotPostion("1"), bag.GetSlotPostion(axe)));
        // A sword that is already in the bag can't be added again, and the shield slot refuses a
        // bow.
        Assert.False(bag.AddItem(sword) || bag.AddItemAtSlot(1, Item("4", "BOW")));
        Assert.True(bag.AddItem(Item("5", "SWORD", 0)) && bag.AddItemAtSlot(3, Item("6", "SWORD", 3)));
        // A quantity of 0 counts as 1, so the stack is 5 + 1 + 3 = 9. The last sword joined it
        // although slot 3 was asked for, so three slots are in use.
        Assert.Equal((9, 3), (sword.Quantity, bag.Data.Count()));

        bag.RemoveSlot(0);
        // Removing a slot also takes its item out of the warehouse.
        Assert.Null(_items.Find("1"));
        Assert.Null(bag.GetItemBySlotPosition(0));
        Assert.Equal(-1, bag.GetSlotPostion("1"));
    }

    [Fact]
    public void The_slots_of_an_inventory_are_a_list_in_JSON_and_a_new_list_replaces_all_slots()
    {
        var record = JsonConvert.DeserializeObject<InventoryDynamicModel>("""{"slots":[{"position":3,"itemId":"a"}]}""")!;
        JsonConvert.PopulateObject("""{"slots":[{"position":1,"itemId":"b"},{"position":0,"itemId":"c"}]}""", record);
        // An empty item id removes the slot. Position 3 is gone as well, since the second list
        // replaced the first, and the rest is written in order of position.
        record.SetOrRemoveSlot(1, "");
        record.SetOrRemoveSlot(2, "d");
        Assert.Same(Slot.NullSlot, record.GetSlotByPosition(3));
        Assert.Contains("""
            "slots":[{"position":0,"itemId":"c"},{"position":2,"itemId":"d"}]
            """, JsonConvert.SerializeObject(record));
    }

    /// <summary>
    /// The curve is a list of steps and isn't interpolated. Level 3 of 10 takes the share 0.25, so
    /// 100 + 0.25 * 900 = 325; level 4 takes 0.5, which gives 550. A highest level of 0 must not
    /// divide by zero and gives the lowest value.
    /// </summary>
    [Theory]
    [InlineData(0, 10, 100)]
    [InlineData(3, 10, 325)]
    [InlineData(4, 10, 550)]
    [InlineData(10, 10, 1000)]
    [InlineData(7, 0, 100)]
    public void The_hit_points_of_a_character_depend_on_his_level_and_his_equipped_items(int level, int maxLevel, float expected)
    {
        var bag = Bag("ALL", 3);
        // MAX_HP gets 50, the blank name is passed over together with its 5, and LUCK is logged as
        // unknown.
        bag.AddItem(Item("ring", "RING", stats: "MAX_HP,,LUCK", values: "50,5,7"));
        var character = new Character(
            new CharacterStaticModel { id = "K", hp = [100, 1000], hp_curve = "slow", max_level = maxLevel },
            new CharacterDynamicModel { id = "c1", level = level }, Levels("slow", "0,0.25,0.5,0.75,1"),
            new Dictionary<string, Inventory> { ["BAG"] = bag }, _world.Log);
        Assert.Equal((expected + 50, expected), (character.GetStatValue(StatType.MAX_HP), character.GetStatValue(StatType.HP)));
        Assert.Equal("LUCK is not defined for type StatType", Assert.Single(_log));

        // The ring already counts through the bag, so equipping it adds its 50 a second time.
        character.EquipItem(_items.Find("ring"));
        Assert.Equal(expected + 100, character.MAX_HP.GetCurrentValue());
        character.UnEquipItems(bag.GetItems());
        character.UnEquipItems(bag.GetItems());
        // The first two calls each take away 50. The third finds nothing left to remove, logs that
        // and leaves the value as it is.
        character.UnEquipItems(bag.GetItems());
        Assert.Equal(expected, character.MAX_HP.GetCurrentValue());
        Assert.Equal("#Item# trying to delete unequiped item", _log[^1]);
        Assert.Equal("c1[K]", character.ToString());
    }

    public static Table<LevelingStaticModel> Levels(string id, string curve) =>
        new() { [id] = JsonConvert.DeserializeObject<LevelingStaticModel>($$"""{"curve":[{{curve}}]}""")! };

    [Fact]
    public void A_building_returns_a_value_for_every_level_even_if_its_lists_are_short()
    {
        var row = new BuildingStaticModel { id = "FARM", build_duration = [1, 2, 3], build_resource_2 = ["wood"], build_cost_1 = [4] };
        var building = new Building(row, new BuildingDynamicModel { id = "b", bIsBuilding = 2 });
        // Three durations mean levels 0 to 2. A level outside that range takes the nearest entry:
        // -1 gives the first and 7 the last.
        Assert.Equal((2, 1, 3), (building.MaxLevel, building.GetBuildDuration(-1), building.GetBuildDuration(7)));
        // The second argument counts resources from 0, so 1 reads build_resource_2. Its single
        // entry serves level 5 too, and a resource without a list gives "none", with a cost of 0.
        Assert.Equal(("wood", "none"), (building.GetBuildResource(5, 1), building.GetBuildResource(5, 2)));
        Assert.Equal((4, 0, true), (building.GetBuildCost(0, 0), building.GetBuildCost(0, 2), building.IsBuilding));
    }

    [Fact]
    public void A_statistic_can_only_increase_and_adding_to_a_missing_statistic_throws()
    {
        var statistics = new Torvane.Frameworks.Statistics.StatisticsSystem(data => new Statistic(data), new StatisticsWarehouse(_world), _data);
        _data.SetStatistic("wins", new StatisticsDynamicModel { id = "wins", int_value = 2, string_value = "" });
        statistics.AddProgress("wins", 3);
        statistics.AddProgress("wins", -5);
        // 2 + 3 = 5, and the -5 is ignored. A missing statistic gives the caller's fallback when
        // it is read.
        Assert.Equal((5, 7), (statistics.GetProgressValue("wins", 0), statistics.GetProgressValue("losses", 7)));
        // An empty message that exists is returned as it is; the fallback is for a missing
        // statistic.
        Assert.Equal(("", "?"), (statistics.GetProgressMessage("wins", "?"), statistics.GetProgressValueAsString("losses", "?")));
        Assert.StartsWith(
            "No statistic found with id losses. Make sure",
            Assert.Throws<ArgumentException>(() => statistics.AddProgress("losses", 1)).Message);
    }
}
