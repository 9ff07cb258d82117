using torvane.resources;

namespace Torvane.Core;

/// <summary>The designers' data: one table a kind, from id to row, in the tables' own order.</summary>
public interface IGameStaticModel
{
    /// <summary>The player's id on the server; empty until the server gave one.</summary>
    string LocalUserId { get; set; }

    /// <summary>No table has come yet.</summary>
    bool IsEmpty { get; }

    IReadOnlyCollection<string> InApps { get; }
    IReadOnlyCollection<string> InGames { get; }
    IReadOnlyCollection<string> Resources { get; }
    IReadOnlyCollection<string> Configurations { get; }
    IReadOnlyCollection<string> GachaSpins { get; }
    IReadOnlyCollection<string> QuestGroups { get; }
    IReadOnlyCollection<string> Quests { get; }

    /// <summary>The lookups report a missing row and answer null.</summary>
    InAppStaticModel? GetInApp(string id);
    InGameStaticModel? GetInGame(string id);
    ResourceStaticModel? GetResource(string id);
    ConfigurationStaticModel? GetConfiguration();
    GachaSpinStaticModel? GetGachaSpin(string id);
    QuestGroupStaticModel? GetQuestGroup(string id);
    QuestStaticModel? GetQuest(string id);

    ResourceStaticModel[] GetResourcesArray();
    string? GetPremiumResourceId();

    void SetInApp(string id, InAppStaticModel row);
    void SetInGame(string id, InGameStaticModel row);
    void SetResource(string id, ResourceStaticModel row);
    void SetGachaSpin(string id, GachaSpinStaticModel row);
    void SetQuestGroup(string id, QuestGroupStaticModel row);
    void SetQuest(string id, QuestStaticModel row);

    string GetSerializedInAppData();
    string GetSerializedInGameData();
    string GetSerializedResourceData();
    string GetSerializedConfigurationData();
    string GetSerializedGachaSpinData();
    string GetSerializedQuestGroupData();
    string GetSerializedQuestData();

    void Clear();

    /// <summary>Fills the target from a copy on this machine; false when none has that checksum.</summary>
    bool UseBundleInCache(object target, string bundleName, string crc);
    bool SetAndSave(object target, string bundleName, string crc, string content);
}
