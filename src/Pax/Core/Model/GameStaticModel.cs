using Newtonsoft.Json;
using Pax.Engine;
using torvane.buildings;
using torvane.json;
using torvane.resources;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>
/// The designers' data, filled from one JSON document whose members are the tables. A later document replaces rows of the
/// same id and adds to the rest. The type parameters are the rows that a game extends.
/// </summary>
public partial class GameStaticModel<TInApps, TInGames, TConfig, TGachaSpin, TQuest>(
    World world, IJsonSystem json, IAnalyticsProvider analytics) : IGameStaticModel
    where TInApps : InAppStaticModel
    where TInGames : InGameStaticModel
    where TConfig : ConfigurationStaticModel
    where TGachaSpin : GachaSpinStaticModel
    where TQuest : QuestStaticModel
{
    public readonly OrderedDictionary<string, string> crcList = [];
    public readonly OrderedDictionary<string, TInApps> inApps = [];
    public readonly OrderedDictionary<string, TInGames> inGames = [];
    public readonly OrderedDictionary<string, ResourceStaticModel> resources = [];
    public readonly OrderedDictionary<string, CharacterStaticModel> characters = [];
    public readonly OrderedDictionary<string, LevelingStaticModel> leveling = [];
    public readonly OrderedDictionary<string, ItemStaticModel> items = [];
    public readonly OrderedDictionary<string, BuildingStaticModel> buildings = [];
    public readonly OrderedDictionary<string, InventoryStaticModel> inventories = [];
    public readonly OrderedDictionary<string, TConfig> config = [];
    public readonly OrderedDictionary<string, TGachaSpin> spins = [];
    public readonly OrderedDictionary<string, BundleModel> bundles = [];
    public readonly OrderedDictionary<string, ArenaStaticModel> arenas = [];
    public readonly OrderedDictionary<string, QuestGroupStaticModel> questGroups = [];
    public readonly OrderedDictionary<string, TQuest> quests = [];
    public readonly OrderedDictionary<string, ChestStaticModel> chests = [];

    [JsonIgnore]
    public string LocalUserId
    {
        get => world.Preferences.GetText("lpid");
        set => world.Preferences.Set("lpid", value);
    }

    [JsonIgnore]
    public bool IsEmpty => new IReadOnlyCollection<string>[]
    {
        Crcs, InApps, InGames, Resources, Characters, Levelings, Items, Buildings, Inventories, Configurations, GachaSpins, Bundles,
        Arenas, QuestGroups, Quests, Chests,
    }.All(table => table.Count == 0);

    [JsonIgnore] public IReadOnlyCollection<string> Crcs => crcList.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> InApps => inApps.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> InGames => inGames.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Resources => resources.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Characters => characters.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Levelings => leveling.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Items => items.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Buildings => buildings.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Inventories => inventories.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Configurations => config.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> GachaSpins => spins.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Bundles => bundles.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Arenas => arenas.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> QuestGroups => questGroups.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Quests => quests.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Chests => chests.Keys;

    public string GetCrc(string id) => Find(crcList, "Crc", id) ?? "";
    public InAppStaticModel? GetInApp(string id) => Find(inApps, "InApp", id);
    public InGameStaticModel? GetInGame(string id) => Find(inGames, "InGame", id);
    public ResourceStaticModel? GetResource(string id) => Find(resources, "Resource", id);
    public CharacterStaticModel? GetCharacter(string id) => Find(characters, "Character", id);
    public IReadOnlyDictionary<string, LevelingStaticModel> GetLeveling() => leveling;
    public ItemStaticModel? GetItem(string id) => Find(items, "Item", id);
    public BuildingStaticModel? GetBuilding(string id) => Find(buildings, "Building", id);
    public InventoryStaticModel? GetInventory(string id) => Find(inventories, "Inventory", id);
    public ConfigurationStaticModel? GetConfiguration() => Find(config, "Configuration", "config");
    public GachaSpinStaticModel? GetGachaSpin(string id) => Find(spins, "Spin", id);
    public BundleModel? GetBundleModel(string id) => Find(bundles, "Bundle", id);
    public ArenaStaticModel? GetArena(string id) => Find(arenas, "Arena", id);
    public QuestGroupStaticModel? GetQuestGroup(string id) => Find(questGroups, "QuestGroup", id);
    public QuestStaticModel? GetQuest(string id) => Find(quests, "Quest", id);
    public ChestStaticModel? GetChest(string id) => Find(chests, "Chest", id);

    public ResourceStaticModel[] GetResourcesArray() => [.. resources.Values];
    public string? GetPremiumResourceId() => resources.Values.FirstOrDefault(resource => resource.premium)?.id;

    // A row that is not of the table's own type leaves an empty entry.
    public void SetCrc(string id, string crc) => crcList[id] = crc;
    public void SetInApp(string id, InAppStaticModel row) => inApps[id] = (row as TInApps)!;
    public void SetInGame(string id, InGameStaticModel row) => inGames[id] = (row as TInGames)!;
    public void SetResource(string id, ResourceStaticModel row) => resources[id] = row;
    public void SetCharacter(string id, CharacterStaticModel row) => characters[id] = row;
    public void SetLeveling(string id, LevelingStaticModel row) => leveling[id] = row;
    public void SetItem(string id, ItemStaticModel row) => items[id] = row;
    public void SetBuilding(string id, BuildingStaticModel row) => buildings[id] = row;
    public void SetInventory(string id, InventoryStaticModel row) => inventories[id] = row;
    public void SetGachaSpin(string id, GachaSpinStaticModel row) => spins[id] = (row as TGachaSpin)!;
    public void SetArena(string id, ArenaStaticModel row) => arenas[id] = row;
    public void SetQuestGroup(string id, QuestGroupStaticModel row) => questGroups[id] = row;
    public void SetQuest(string id, QuestStaticModel row) => quests[id] = (row as TQuest)!;
    public void SetChest(string id, ChestStaticModel row) => chests[id] = row;

    public string GetSerializedInAppData() => json.SerializeObject(inApps);
    public string GetSerializedInGameData() => json.SerializeObject(inGames);
    public string GetSerializedResourceData() => json.SerializeObject(resources);
    public string GetSerializedCharacterData() => json.SerializeObject(characters);
    public string GetSerializedLevelingData() => json.SerializeObject(leveling);
    public string GetSerializedItemData() => json.SerializeObject(items);
    public string GetSerializedBuildingData() => json.SerializeObject(buildings);
    public string GetSerializedInventoryData() => json.SerializeObject(inventories);
    public string GetSerializedConfigurationData() => json.SerializeObject(config);
    public string GetSerializedGachaSpinData() => json.SerializeObject(spins);
    public string GetSerializedArenaData() => json.SerializeObject(arenas);
    public string GetSerializedQuestGroupData() => json.SerializeObject(questGroups);
    public string GetSerializedQuestData() => json.SerializeObject(quests);
    public string GetSerializedChestData() => json.SerializeObject(chests);

    public void Clear()
    {
        crcList.Clear();
        inApps.Clear();
        inGames.Clear();
        resources.Clear();
        characters.Clear();
        leveling.Clear();
        items.Clear();
        buildings.Clear();
        inventories.Clear();
        config.Clear();
        spins.Clear();
        bundles.Clear();
        arenas.Clear();
        questGroups.Clear();
        quests.Clear();
        chests.Clear();
    }

    private T? Find<T>(OrderedDictionary<string, T> table, string elementType, string id) where T : class
    {
        if (table.TryGetValue(id, out var row)) return row;
        SendMissingDefinitionError(elementType, id);
        return null;
    }

    private void SendMissingDefinitionError(string elementType, string templateId)
    {
        var message = $"Missing static of type {elementType} with id {templateId}";
        analytics.SendEvent(new ErrorEvent("MISSING_STATIC", ErrorEvent.ESeverity.Critical, message));
        world.Log.Error(message);
    }
}

/// <summary>The static data with nothing but the core's own rows.</summary>
public sealed class GameStaticModel(World world, IJsonSystem json, IAnalyticsProvider analytics)
    : GameStaticModel<InAppStaticModel, InGameStaticModel, ConfigurationStaticModel, GachaSpinStaticModel, QuestStaticModel>(
        world, json, analytics);
