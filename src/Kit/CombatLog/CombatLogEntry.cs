using Pax.Engine;
using Torvane.Core;

namespace Torvane.Frameworks.CombatLog;

/// <summary>A fight against another player, as the server sends it.</summary>
public sealed class CombatLogEntryDynamicModel
{
    public string id = null!;
    public int time;
    public string? opponentId;
    public string? opponentNick;
    public int opponentElo;
    public int opponentLevel;
    public string? opponentClanId;
    public string? opponentClanName;
    public Dictionary<string, string> opponentClanVisuals = [];
    public string? context;
    public bool isVictory;
    public int eloDelta;
    public Dictionary<string, int> resourceDeltas = [];
    public Dictionary<string, int> itemDeltas = [];
    public bool isDefense;
    public bool isRevenge;
    public bool isRevengeAvailable;
}

/// <summary>Provides the entries of the combat log. Implemented by the player's data in games where players fight each other.</summary>
public interface ICombatLogContainer
{
    IReadOnlyDictionary<string, CombatLogEntryDynamicModel> combatLog { get; }
}

public interface ICombatLogEntry : IModel
{
    int Time { get; }
    string? OpponentId { get; }
    string? OpponentNick { get; }
    int OpponentElo { get; }
    int OpponentLevel { get; }
    string? OpponentClanId { get; }
    string? OpponentClanName { get; }
    IReadOnlyCollection<string> OpponentClanVisualElements { get; }
    string? Context { get; }
    bool IsVictory { get; }
    bool IsDefeat { get; }
    int EloDelta { get; }
    IReadOnlyCollection<string> ResourceIds { get; }
    IReadOnlyCollection<string> ItemIds { get; }
    bool IsDefense { get; }
    bool IsAttack { get; }
    bool IsRevenge { get; }
    bool IsRevengeAvailable { get; }
    string GetOpponentClanVisual(string elementId);
    int GetResourceDelta(string resourceId);
    int GetItemDelta(string itemId);
    void AssociateWith(CombatLogEntryDynamicModel data);
}

public delegate ICombatLogEntry CombatLogEntryFactory();

public sealed class CombatLogEntry(World world) : ICombatLogEntry
{
    public CombatLogEntryDynamicModel Data { get; private set; } = new();

    public string Id { get => Data.id; set => Data.id = value; }
    public int Time => Data.time;
    public string? OpponentId => Data.opponentId;
    public string? OpponentNick => Data.opponentNick;
    public int OpponentElo => Data.opponentElo;
    public int OpponentLevel => Data.opponentLevel;
    public string? OpponentClanId => Data.opponentClanId;
    public string? OpponentClanName => Data.opponentClanName;
    public IReadOnlyCollection<string> OpponentClanVisualElements => Data.opponentClanVisuals.Keys;
    public string? Context => Data.context;
    public bool IsVictory => Data.isVictory;
    public bool IsDefeat => !IsVictory;
    public int EloDelta => Data.eloDelta;
    public IReadOnlyCollection<string> ResourceIds => Data.resourceDeltas.Keys;
    public IReadOnlyCollection<string> ItemIds => Data.itemDeltas.Keys;
    public bool IsDefense => Data.isDefense;
    public bool IsAttack => !IsDefense;
    public bool IsRevenge => Data.isRevenge;
    public bool IsRevengeAvailable => Data.isRevengeAvailable;

    public int GetResourceDelta(string resourceId) => Data.resourceDeltas.GetValueOrDefault(resourceId);
    public int GetItemDelta(string itemId) => Data.itemDeltas.GetValueOrDefault(itemId);
    public void AssociateWith(CombatLogEntryDynamicModel data) => Data = data;

    public string GetOpponentClanVisual(string elementId)
    {
        if (Data.opponentClanVisuals.TryGetValue(elementId, out var value)) return value;
        world.Log.Warning($"No visual element {elementId} found in combat log entry {Id} for the opponents clan.");
        return "";
    }
}
