using torvane.buildings;

namespace Torvane.Core;

/// <summary>What the server keeps of the player. Replies change the records in place.</summary>
public interface IGameDynamicModel
{
    IReadOnlyCollection<string> Players { get; }
    /// <summary>All but the main character.</summary>
    IReadOnlyCollection<string> Characters { get; }
    IReadOnlyCollection<string> Items { get; }
    IReadOnlyCollection<string> Buildings { get; }
    IReadOnlyCollection<string> Inventories { get; }
    IReadOnlyCollection<string> Progress { get; }
    IReadOnlyCollection<string> Quests { get; }
    IReadOnlyCollection<string> QuestsGroups { get; }
    IReadOnlyCollection<string> Statistics { get; }
    IReadOnlyCollection<string> Sales { get; }
    IReadOnlyCollection<string> IncrementalSales { get; }
    IReadOnlyCollection<string> PlayerChests { get; }
    IReadOnlyCollection<string> FreeChests { get; }

    PlayerDynamicModel? GetPlayer(string id);
    CharacterDynamicModel? GetCharacter(string id);
    ItemDynamicModel? GetItem(string id);
    BuildingDynamicModel? GetBuilding(string id);
    InventoryDynamicModel? GetInventory(string id);
    InventoryDynamicModel? GetInventoryByTemplateId(string templateId);
    ProgressDynamicModel? GetProgressByTemplateId(string templateId);
    int GetProgressLevel(string templateId);
    QuestDynamicModel? GetQuest(string id);
    QuestGroupDynamicModel? GetQuestGroup(string id);
    StatisticsDynamicModel? GetStatistic(string id);
    InBoxModel? GetInbox();
    SaleDynamicModel? GetSale(string id);
    IncrementalSaleDynamicModel? GetIncrementalSale(string id);
    ChestDynamicModel? GetPlayerChest(string id);
    ChestDynamicModel? GetFreeChest(string id);
    CharacterDynamicModel? GetMainCharacter();
    BuildingDynamicModel[] GetBuildingsArray();

    void SetPlayer(string id, PlayerDynamicModel record);
    void SetCharacter(string id, CharacterDynamicModel record);
    void SetItem(string id, ItemDynamicModel record);
    void SetBuilding(string id, BuildingDynamicModel record);
    void SetInventory(string id, InventoryDynamicModel record);
    void SetProgress(string id, ProgressDynamicModel record);
    void SetQuest(string id, QuestDynamicModel record);
    void SetQuestsGroup(string id, QuestGroupDynamicModel record);
    void SetStatistic(string id, StatisticsDynamicModel record);
    void SetSale(string id, SaleDynamicModel record);
    void SetIncrementalSale(string id, IncrementalSaleDynamicModel record);
    void SetPlayerChest(string id, ChestDynamicModel record);
    void SetFreeChest(string id, ChestDynamicModel record);

    void RemovePlayer(string id);
    void RemoveCharacter(string id);
    void RemoveItem(string id);
    void RemoveBuilding(string id);
    void RemoveInventory(string id);
    void RemoveProgress(string id);
    void RemoveQuest(string id);
    void RemoveQuestsGroup(string id);
    void RemoveStatistic(string id);
    void RemoveSale(string id);
    void RemoveIncrementalSale(string id);
    void RemovePlayerChest(string id);
    void RemoveFreeChest(string id);

    int GetPlayerCount();
    int GetCharacterCount();
    int GetItemCount();
    int GetBuildingCount();
    int GetInventoryCount();
    int GetProgressCount();
    int GetQuestsCount();
    int GetQuestsGroupsCount();
    int GetStatisticsCount();
    int GetSalesCount();
    int GetIncrementalSalesCount();
    int GetPlayerChestsCount();
    int GetFreeChestsCount();

    string GetSerializedPlayerData();
    string GetSerializedCharacterData();
    string GetSerializedItemsData();
    string GetSerializedBuildingsData();
    string GetSerializedInventoryData();
    string GetSerializedProgressData();
    string GetSerializedQuestsData();
    string GetSerializedQuestsGroupsData();
    string GetSerializedStatisticsData();
    string GetSerializedSalesData();
    string GetSerializedIncrementalSalesData();
    string GetSerializedPlayerChestData();
    string GetSerializedFreeChestData();

    long GetVariableLong(string name, long defaultValue);
    string? GetVariableString(string name, string? defaultValue);
    DateTime GetVariableDateTime(string name, DateTime defaultValue);
    double GetVariableDouble(string name, double defaultValue);
    string? GetVariableSprite(string name, string? defaultSprite);
    IReadOnlyDictionary<string, GameVariableModel> GetGameVariables();
    IEnumerable<GameVariableModel> GetVariablesStartingWith(string startWithString);

    void Save();
    void Clear();
}
