using System.Globalization;
using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Game;

/// <summary>Values that may be tried out on some of the players: the server says which.</summary>
public sealed class TestABUtils(Log log)
{
    private const string SalesSession = "sales_ses";

    [Inject] private readonly IGameDynamicModel _remote = null!;

    /// <summary>From this session on there are sales.</summary>
    public int MinSessionToShowSales { get; private set; } = 3;

    /// <summary>After each login.</summary>
    public void Initialize() => OnRemoteConfigLoaded(_remote.GetVariableString(SalesSession, null));

    /// <summary>What is no whole number changes nothing.</summary>
    public void OnRemoteConfigLoaded(string? salesSession)
    {
        if (salesSession is null) return;
        if (int.TryParse(salesSession, NumberStyles.None, CultureInfo.InvariantCulture, out var session))
            MinSessionToShowSales = session;
        else log.Error($"#TestAB# {SalesSession} is no session: {salesSession}");
    }
}
