using System.Globalization;
using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>Values that may be tried out on some of the players.</summary>
public sealed class TestABUtils(Log log)
{
    /// <summary>From this session on there are sales.</summary>
    public int MinSessionToShowSales { get; private set; } = 3;

    /// <summary>What is no whole number changes nothing.</summary>
    public void OnRemoteConfigLoaded(string? salesSession)
    {
        if (salesSession is null) return;
        if (int.TryParse(salesSession, NumberStyles.None, CultureInfo.InvariantCulture, out var session))
            MinSessionToShowSales = session;
        else log.Error($"#TestAB# sales_ses is no session: {salesSession}");
    }
}
