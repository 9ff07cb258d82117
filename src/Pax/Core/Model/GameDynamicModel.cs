using Newtonsoft.Json;
using Pax.Engine;
using torvane.buildings;
using torvane.json;

namespace Torvane.Core;

/// <summary>
/// What the server keeps of the player, filled by its replies. A record that is already here changes in place, so whatever was
/// built on it sees the change. The type parameter is the record that a game extends.
/// </summary>
[JsonObject(ItemNullValueHandling = NullValueHandling.Ignore)]
public class GameDynamicModel<TSale>(World world, IJsonSystem json) : IGameDynamicModel where TSale : SaleDynamicModel
{
    /// <summary>By id, in the order in which they came.</summary>
    private sealed class Records<T> : OrderedDictionary<string, T>;

    private const string MainPlayer = "MAIN_PLAYER";

    private readonly Records<PlayerDynamicModel> _players = [];
    private readonly Records<CharacterDynamicModel> _characters = new() { [MainPlayer] = new() };
    private readonly Records<ItemDynamicModel> _items = [];
    private readonly Records<BuildingDynamicModel> _buildings = [];
    private readonly Records<InventoryDynamicModel> _inventories = [];
    private readonly Records<ProgressDynamicModel> _progress = [];
    private readonly Records<QuestDynamicModel> _quests = [];
    private readonly Records<QuestGroupDynamicModel> _questGroups = [];
    private readonly Records<StatisticsDynamicModel> _statistics = [];
    private Records<TSale> _sales = [];
    private Records<IncrementalSaleDynamicModel> _incrementalSales = [];
    private readonly Records<ChestDynamicModel> _playerChests = [];
    private readonly Records<ChestDynamicModel> _freeChests = [];
    private readonly Records<GameVariableModel> _gameVariables = [];

    public string main_player_id = MainPlayer;

    // What a reply may carry: most maps are merged, sales and the three single records are replaced.
    [JsonProperty] private CharacterDynamicModel? main_player => GetMainCharacter();
    [JsonProperty] private Records<PlayerDynamicModel> players { set => Merge(_players, value); }
    [JsonProperty] private Records<CharacterDynamicModel> characters { set => Merge(_characters, value); }
    [JsonProperty] private Records<ItemDynamicModel> items { set => Merge(_items, value); }
    [JsonProperty] private Records<BuildingDynamicModel> buildings { set => Merge(_buildings, value); }
    [JsonProperty] private Records<InventoryDynamicModel> inventories { set => Merge(_inventories, value); }
    [JsonProperty] private Records<ProgressDynamicModel> progress { set => Merge(_progress, value); }
    [JsonProperty] private Records<QuestDynamicModel> quests { set => Merge(_quests, value); }
    [JsonProperty] private Records<QuestGroupDynamicModel> questGroups { set => Merge(_questGroups, value); }
    [JsonProperty] private Records<StatisticsDynamicModel> statistics { set => Merge(_statistics, value); }
    [JsonProperty] private Records<TSale> sales { set => _sales = value; }
    [JsonProperty] private Records<IncrementalSaleDynamicModel> incrementalSales { set => _incrementalSales = value; }
    [JsonProperty] private Records<ChestDynamicModel> playerChests { set => Merge(_playerChests, value); }
    [JsonProperty] private Records<ChestDynamicModel> freeChests { set => Merge(_freeChests, value); }
    [JsonProperty] private Records<GameVariableModel> gameVariables { set => Merge(_gameVariables, value); }

    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)] private InBoxModel? inbox { get; set; }
    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)] public FriendModel? friends;
    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)] public SuggestedFriendsModel? suggested_friends;

    [JsonIgnore] public IReadOnlyCollection<string> Players => _players.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Characters => [.. _characters.Keys.Where(id => id != MainPlayer)];
    [JsonIgnore] public IReadOnlyCollection<string> Items => _items.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Buildings => _buildings.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Inventories => _inventories.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Progress => _progress.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Quests => _quests.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> QuestsGroups => _questGroups.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Statistics => _statistics.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> Sales => _sales.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> IncrementalSales => _incrementalSales.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> PlayerChests => _playerChests.Keys;
    [JsonIgnore] public IReadOnlyCollection<string> FreeChests => _freeChests.Keys;

    public PlayerDynamicModel? GetPlayer(string id) => _players.GetValueOrDefault(id);
    public CharacterDynamicModel? GetCharacter(string id) => _characters.GetValueOrDefault(id);
    public ItemDynamicModel? GetItem(string id) => _items.GetValueOrDefault(id);
    public BuildingDynamicModel? GetBuilding(string id) => _buildings.GetValueOrDefault(id);
    public InventoryDynamicModel? GetInventory(string id) => _inventories.GetValueOrDefault(id);
    public InventoryDynamicModel? GetInventoryByTemplateId(string templateId) =>
        _inventories.Values.FirstOrDefault(inventory => inventory.templateId == templateId);
    public ProgressDynamicModel? GetProgressByTemplateId(string templateId) => _progress.GetValueOrDefault(templateId);
    public int GetProgressLevel(string templateId) => GetProgressByTemplateId(templateId)?.currentLevel ?? -1;
    public QuestDynamicModel? GetQuest(string id) => _quests.GetValueOrDefault(id);
    public QuestGroupDynamicModel? GetQuestGroup(string id) => _questGroups.GetValueOrDefault(id);
    public StatisticsDynamicModel? GetStatistic(string id) => _statistics.GetValueOrDefault(id);
    public InBoxModel? GetInbox() => inbox;
    public SaleDynamicModel? GetSale(string id) => _sales.GetValueOrDefault(id);
    public IncrementalSaleDynamicModel? GetIncrementalSale(string id) => _incrementalSales.GetValueOrDefault(id);
    public ChestDynamicModel? GetPlayerChest(string id) => _playerChests.GetValueOrDefault(id);
    public ChestDynamicModel? GetFreeChest(string id) => _freeChests.GetValueOrDefault(id);
    public CharacterDynamicModel? GetMainCharacter() => GetCharacter(main_player_id);
    public BuildingDynamicModel[] GetBuildingsArray() => [.. _buildings.Values];

    public void SetPlayer(string id, PlayerDynamicModel record) => _players[id] = record;
    public void SetCharacter(string id, CharacterDynamicModel record) => _characters[id] = record;
    public void SetItem(string id, ItemDynamicModel record) => _items[id] = record;
    public void SetBuilding(string id, BuildingDynamicModel record) => _buildings[id] = record;
    public void SetInventory(string id, InventoryDynamicModel record) => _inventories[id] = record;
    public void SetProgress(string id, ProgressDynamicModel record) => _progress[id] = record;
    public void SetQuest(string id, QuestDynamicModel record) => _quests[id] = record;
    public void SetQuestsGroup(string id, QuestGroupDynamicModel record) => _questGroups[id] = record;
    public void SetStatistic(string id, StatisticsDynamicModel record) => _statistics[id] = record;
    public void SetSale(string id, SaleDynamicModel record) => _sales[id] = (record as TSale)!;
    public void SetIncrementalSale(string id, IncrementalSaleDynamicModel record) => _incrementalSales[id] = record;
    public void SetPlayerChest(string id, ChestDynamicModel record) => _playerChests[id] = record;
    public void SetFreeChest(string id, ChestDynamicModel record) => _freeChests[id] = record;

    public void RemovePlayer(string id) => _players.Remove(id);
    public void RemoveCharacter(string id) => _characters.Remove(id);
    public void RemoveItem(string id) => _items.Remove(id);
    public void RemoveBuilding(string id) => _buildings.Remove(id);
    public void RemoveInventory(string id) => _inventories.Remove(id);
    public void RemoveProgress(string id) => _progress.Remove(id);
    public void RemoveQuest(string id) => _quests.Remove(id);
    public void RemoveQuestsGroup(string id) => _questGroups.Remove(id);
    public void RemoveStatistic(string id) => _statistics.Remove(id);
    public void RemoveSale(string id) => _sales.Remove(id);
    public void RemoveIncrementalSale(string id) => _incrementalSales.Remove(id);
    public void RemovePlayerChest(string id) => _playerChests.Remove(id);
    public void RemoveFreeChest(string id) => _freeChests.Remove(id);

    public int GetPlayerCount() => _players.Count;
    public int GetCharacterCount() => _characters.Count;
    public int GetItemCount() => _items.Count;
    public int GetBuildingCount() => _buildings.Count;
    public int GetInventoryCount() => _inventories.Count;
    public int GetProgressCount() => _progress.Count;
    public int GetQuestsCount() => _quests.Count;
    public int GetQuestsGroupsCount() => _questGroups.Count;
    public int GetStatisticsCount() => _statistics.Count;
    public int GetSalesCount() => _sales.Count;
    public int GetIncrementalSalesCount() => _incrementalSales.Count;
    public int GetPlayerChestsCount() => _playerChests.Count;
    public int GetFreeChestsCount() => _freeChests.Count;

    public string GetSerializedPlayerData() => json.SerializeObject(_players);
    public string GetSerializedCharacterData() => json.SerializeObject(_characters);
    public string GetSerializedItemsData() => json.SerializeObject(_items);
    public string GetSerializedBuildingsData() => json.SerializeObject(_buildings);
    public string GetSerializedInventoryData() => json.SerializeObject(_inventories);
    public string GetSerializedProgressData() => json.SerializeObject(_progress);
    public string GetSerializedQuestsData() => json.SerializeObject(_quests);
    public string GetSerializedQuestsGroupsData() => json.SerializeObject(_questGroups);
    public string GetSerializedStatisticsData() => json.SerializeObject(_statistics);
    public string GetSerializedSalesData() => json.SerializeObject(_sales);
    public string GetSerializedIncrementalSalesData() => json.SerializeObject(_incrementalSales);
    public string GetSerializedPlayerChestData() => json.SerializeObject(_playerChests);
    public string GetSerializedFreeChestData() => json.SerializeObject(_freeChests);

    public long GetVariableLong(string name, long defaultValue) =>
        _gameVariables.TryGetValue(name, out var variable) ? variable.GetAsLong(defaultValue, world.Log) : defaultValue;
    public string? GetVariableString(string name, string? defaultValue) =>
        _gameVariables.TryGetValue(name, out var variable) ? variable.GetAsString(defaultValue, world.Log) : defaultValue;
    public DateTime GetVariableDateTime(string name, DateTime defaultValue) =>
        _gameVariables.TryGetValue(name, out var variable) ? variable.GetAsDateTime(defaultValue, world.Log) : defaultValue;
    public double GetVariableDouble(string name, double defaultValue) =>
        _gameVariables.TryGetValue(name, out var variable) ? variable.GetAsDouble(defaultValue, world.Log) : defaultValue;
    public string? GetVariableSprite(string name, string? defaultSprite) =>
        _gameVariables.TryGetValue(name, out var variable) ? variable.GetAsSprite(defaultSprite, world.Log) : defaultSprite;
    public IReadOnlyDictionary<string, GameVariableModel> GetGameVariables() => _gameVariables;
    public IEnumerable<GameVariableModel> GetVariablesStartingWith(string startWithString) =>
        from variable in _gameVariables
        where variable.Key.StartsWith(startWithString, StringComparison.Ordinal)
        select variable.Value;

    /// <summary>Nothing to do: the server holds it all.</summary>
    public void Save() { }

    public void Clear()
    {
        _players.Clear();
        _characters.Clear();
        _items.Clear();
        _buildings.Clear();
        _inventories.Clear();
        _progress.Clear();
        _quests.Clear();
        _questGroups.Clear();
        _statistics.Clear();
        _sales.Clear();
        _incrementalSales.Clear();
        _playerChests.Clear();
        _freeChests.Clear();
        _gameVariables.Clear();
    }

    private void Merge<T>(Records<T> held, Records<T> received) => json.PopulateDictionary(held, received);
}

/// <summary>The player's data with nothing but the core's own records.</summary>
public sealed class GameDynamicModel(World world, IJsonSystem json) : GameDynamicModel<SaleDynamicModel>(world, json);
