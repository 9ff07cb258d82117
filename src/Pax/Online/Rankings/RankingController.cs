using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Online;

public sealed class RankingItemModel
{
    public string id_user = "";
    public string nick = "";
    public int ranking_score;
}

/// <summary>Players in the server's order, and where this player stands.</summary>
public sealed class RankingModel
{
    public List<RankingItemModel> ranking = [];
    public int position;
    public int score;
}

/// <param name="expirationDuration">For so many seconds a ranking is as good as new.</param>
public sealed record RankingSettings(float expirationDuration = 1800);

/// <summary>
/// The rankings that the server has sent, each with its age. Times do not survive a restart. Nobody in this game asks for any.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class RankingController(World world, CallFactory callFactory, RankingSettings settings)
{
    private readonly Dictionary<string, RankingModel> _rankings = [];
    private readonly Dictionary<string, double> _lastRankingRefresh = [];

    [JsonProperty]
    private Dictionary<string, RankingModel> rankings
    {
        set
        {
            foreach (var (id, ranking) in value) (_rankings[id], _lastRankingRefresh[id]) = (ranking, world.Clock.RealTime);
        }
    }

    public RankingModel? GetRanking(string rankingId) => _rankings.GetValueOrDefault(rankingId);

    public bool IsRankingExpired(string rankingId) =>
        !_lastRankingRefresh.TryGetValue(rankingId, out var time) || world.Clock.RealTime - time >= settings.expirationDuration;

    /// <summary>The server answers all rankings at once.</summary>
    public void RefreshRanking(Action? onSuccess = null, Action? onError = null) =>
        callFactory.Create<CallRefreshRanking>().Call(_ => onSuccess?.Invoke(), _ => onError?.Invoke());
}

/// <summary>Brings them all anew. Nobody in this game makes it.</summary>
public class CallRefreshRanking() : CallBase("/User/RefreshRanking")
{
    [JsonProperty, Inject] public RankingController rankingData { get; private set; } = null!;
}
