using System.Globalization;

namespace Torvane.Pax.Game;

/// <summary>Values that may be tried out on some of the players.</summary>
public sealed class TestABUtils
{
    /// <summary>From this session on there are sales.</summary>
    public int MinSessionToShowSales { get; private set; } = 3;

    /// <summary>What is no whole number changes nothing.</summary>
    public void OnRemoteConfigLoaded(string? salesSession)
    {
        if (int.TryParse(salesSession, NumberStyles.None, CultureInfo.InvariantCulture, out var session)) MinSessionToShowSales = session;
    }
}
