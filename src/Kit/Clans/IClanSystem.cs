using Torvane.Frameworks.Clans.Model;

namespace Torvane.Frameworks.Clans.Systems;

/// <summary>Result of an operation on clans. The numbers are error codes of the server, which may also send some that aren't listed here.</summary>
public enum EClanOperationError
{
    ServerUnknownError = -1, ServerException = 3, None = 1700, InvalidName = 1701, NameAlreadyInUse = 1702, NotEnoughLevel = 1703,
    NotEnoughResources = 1704, AlreadyInClan = 1705, ExitDelayNotExpired = 1706, NotInClan = 1707, NotEnoughPermissions = 1708,
    NoClanFound = 1709, MemberLimitReached = 1710,
}

public delegate void OnClan(IClan? clan, EClanOperationError error);
public delegate void OnClans(IEnumerable<IClan> clans, EClanOperationError error);

/// <summary>
/// The operations on clans. Methods with a callback call it once, with the result or the error. They return false if the rules refuse the operation;
/// <see cref="KickPlayer"/> always returns false.
/// </summary>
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
