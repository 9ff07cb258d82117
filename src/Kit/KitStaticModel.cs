using Newtonsoft.Json;
using Pax.Engine;
using torvane.buildings;
using torvane.json;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Kit;

public class KitStaticModel : GameStaticModel, IKitStaticModel
{
    private readonly IJsonSystem _json;

    public KitStaticModel(World world, IJsonSystem json, IAnalyticsProvider analytics) : base(world, json, analytics) => _json = json;

    public virtual ITable<string> crcList { get; } = new Table<string>();
    public virtual ITable<CharacterStaticModel> characters { get; } = new Table<CharacterStaticModel>();
    public virtual ITable<LevelingStaticModel> leveling { get; } = new Table<LevelingStaticModel>();
    public virtual ITable<ItemStaticModel> items { get; } = new Table<ItemStaticModel>();
    public virtual ITable<BuildingStaticModel> buildings { get; } = new Table<BuildingStaticModel>();
    public virtual ITable<InventoryStaticModel> inventories { get; } = new Table<InventoryStaticModel>();
    public virtual ITable<BundleModel> bundles { get; } = new Table<BundleModel>();
    public virtual ITable<ArenaStaticModel> arenas { get; } = new Table<ArenaStaticModel>();
    public virtual ITable<ChestStaticModel> chests { get; } = new Table<ChestStaticModel>();

    protected override IEnumerable<ITable<object>> Tables =>
        [.. base.Tables, crcList, characters, leveling, items, buildings, inventories, bundles, arenas, chests];

    [JsonIgnore] public IReadOnlyCollection<string> Crcs => crcList.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Characters => characters.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Levelings => leveling.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Items => items.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Buildings => buildings.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Inventories => inventories.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Bundles => bundles.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Arenas => arenas.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Chests => chests.Keys;

    public string GetCrc(string id) => Find(crcList, "Crc", id) ?? "";
    public CharacterStaticModel? GetCharacter(string id) => Find(characters, "Character", id);
    public ITable<LevelingStaticModel> GetLeveling() => leveling;
    public ItemStaticModel? GetItem(string id) => Find(items, "Item", id);
    public BuildingStaticModel? GetBuilding(string id) => Find(buildings, "Building", id);
    public InventoryStaticModel? GetInventory(string id) => Find(inventories, "Inventory", id);
    public BundleModel? GetBundleModel(string id) => Find(bundles, "Bundle", id);
    public ArenaStaticModel? GetArena(string id) => Find(arenas, "Arena", id);
    public ChestStaticModel? GetChest(string id) => Find(chests, "Chest", id);

    public void SetCrc(string id, string crc) => crcList.Set(id, crc);
    public void SetCharacter(string id, CharacterStaticModel row) => characters.Set(id, row);
    public void SetLeveling(string id, LevelingStaticModel row) => leveling.Set(id, row);
    public void SetItem(string id, ItemStaticModel row) => items.Set(id, row);
    public void SetBuilding(string id, BuildingStaticModel row) => buildings.Set(id, row);
    public void SetInventory(string id, InventoryStaticModel row) => inventories.Set(id, row);
    public void SetArena(string id, ArenaStaticModel row) => arenas.Set(id, row);
    public void SetChest(string id, ChestStaticModel row) => chests.Set(id, row);

    public string GetSerializedCharacterData() => _json.SerializeObject(characters);
    public string GetSerializedLevelingData() => _json.SerializeObject(leveling);
    public string GetSerializedItemData() => _json.SerializeObject(items);
    public string GetSerializedBuildingData() => _json.SerializeObject(buildings);
    public string GetSerializedInventoryData() => _json.SerializeObject(inventories);
    public string GetSerializedArenaData() => _json.SerializeObject(arenas);
    public string GetSerializedChestData() => _json.SerializeObject(chests);
}
