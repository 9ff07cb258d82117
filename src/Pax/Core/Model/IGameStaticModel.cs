using torvane.buildings;
using torvane.resources;

namespace Torvane.Core;

/// <summary>The designers' data: one table a kind, from id to row, in the tables' own order.</summary>
public interface IGameStaticModel
{
    /// <summary>The player's id on the server; empty until the server gave one.</summary>
    string LocalUserId { get; set; }

    /// <summary>No table has come yet.</summary>
    bool IsEmpty { get; }

    IReadOnlyCollection<string> Crcs { get; }
    IReadOnlyCollection<string> InApps { get; }
    IReadOnlyCollection<string> InGames { get; }
    IReadOnlyCollection<string> Resources { get; }
    IReadOnlyCollection<string> Characters { get; }
    IReadOnlyCollection<string> Levelings { get; }
    IReadOnlyCollection<string> Items { get; }
    IReadOnlyCollection<string> Buildings { get; }
    IReadOnlyCollection<string> Inventories { get; }
    IReadOnlyCollection<string> Configurations { get; }
    IReadOnlyCollection<string> GachaSpins { get; }
    IReadOnlyCollection<string> Bundles { get; }
    IReadOnlyCollection<string> Arenas { get; }
    IReadOnlyCollection<string> QuestGroups { get; }
    IReadOnlyCollection<string> Quests { get; }
    IReadOnlyCollection<string> Chests { get; }

    /// <summary>The lookups report a missing row and answer null; a missing checksum is an empty text.</summary>
    string GetCrc(string id);
    InAppStaticModel? GetInApp(string id);
    InGameStaticModel? GetInGame(string id);
    ResourceStaticModel? GetResource(string id);
    CharacterStaticModel? GetCharacter(string id);
    IReadOnlyDictionary<string, LevelingStaticModel> GetLeveling();
    ItemStaticModel? GetItem(string id);
    BuildingStaticModel? GetBuilding(string id);
    InventoryStaticModel? GetInventory(string id);
    ConfigurationStaticModel? GetConfiguration();
    GachaSpinStaticModel? GetGachaSpin(string id);
    BundleModel? GetBundleModel(string id);
    ArenaStaticModel? GetArena(string id);
    QuestGroupStaticModel? GetQuestGroup(string id);
    QuestStaticModel? GetQuest(string id);
    ChestStaticModel? GetChest(string id);

    ResourceStaticModel[] GetResourcesArray();
    string? GetPremiumResourceId();

    void SetCrc(string id, string crc);
    void SetInApp(string id, InAppStaticModel row);
    void SetInGame(string id, InGameStaticModel row);
    void SetResource(string id, ResourceStaticModel row);
    void SetCharacter(string id, CharacterStaticModel row);
    void SetLeveling(string id, LevelingStaticModel row);
    void SetItem(string id, ItemStaticModel row);
    void SetBuilding(string id, BuildingStaticModel row);
    void SetInventory(string id, InventoryStaticModel row);
    void SetGachaSpin(string id, GachaSpinStaticModel row);
    void SetArena(string id, ArenaStaticModel row);
    void SetQuestGroup(string id, QuestGroupStaticModel row);
    void SetQuest(string id, QuestStaticModel row);
    void SetChest(string id, ChestStaticModel row);

    string GetSerializedInAppData();
    string GetSerializedInGameData();
    string GetSerializedResourceData();
    string GetSerializedCharacterData();
    string GetSerializedLevelingData();
    string GetSerializedItemData();
    string GetSerializedBuildingData();
    string GetSerializedInventoryData();
    string GetSerializedConfigurationData();
    string GetSerializedGachaSpinData();
    string GetSerializedArenaData();
    string GetSerializedQuestGroupData();
    string GetSerializedQuestData();
    string GetSerializedChestData();

    void Clear();

    /// <summary>Fills the target from a copy on this machine; false when none has that checksum.</summary>
    bool UseBundleInCache(object target, string bundleName, string crc);
    bool SetAndSave(object target, string bundleName, string crc, string content);
}
