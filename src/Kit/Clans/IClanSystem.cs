using Torvane.Frameworks.Clans.Model;

namespace Torvane.Frameworks.Clans.Systems;

/// <summary>Result of an operation on clans. Numbers from 1700 on come from the server, which may also send unlisted ones.</summary>
public enum EClanOperationError
{
    ServerUnknownError = -1, ServerException = 3, None = 1700, InvalidName = 1701, NameAlreadyInUse = 1702, NotEnoughLevel = 1703,
    NotEnoughResources = 1704, AlreadyInClan = 1705, ExitDelayNotExpired = 1706, NotInClan = 1707, NotEnoughPermissions = 1708,
    NoClanFound = 1709, MemberLimitReached = 1710,
}

public delegate void OnClan(IClan? clan, EClanOperationError error);
public delegate void OnClans(IEnumerable<IClan> clans, EClanOperationError error);

/// <summary>The operations on clans. Those with a callback return whether the request was accepted, and call back exactly once.</summary>
public interface IClanSystem
{
    bool Create(string name, string description, IReadOnlyDictionary<string, string> visuals, OnClan onServerReply);
    bool Find(string fuzzyName, OnClans onServerReply);
    bool FindSuggestions(OnClans onServerReply);
    bool GetClan(string clanId, OnClan onServerReply);
    bool Join(string clanId, OnClan onServerReply);
    bool Leave(string clanId, Action<EClanOperationError> onServerReply);
    bool KickPlayer(string clanId, string userId, Action<EClanOperationError> onServerReply);
    bool UpdateDetails(string description, IReadOnlyDictionary<string, string>? visuals, OnClan onServerReply);
    bool UpdateDescription(string description, OnClan onServerReply);
    bool UpdateVisuals(IReadOnlyDictionary<string, string> visuals, OnClan onServerReply);
    bool CanKickPlayers();
    bool IsMember();
    bool IsMember(string memberId, string clanId);
    bool IsLeader();
    bool IsLeader(string memberId, string clanId);
    bool CanJoin();
    bool CanCreate();
    int CalculateRemainigTimeToJoin();
    void RefreshWarehouses();
}
