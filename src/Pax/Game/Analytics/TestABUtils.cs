using System.Globalization;
using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Game;

/// <summary>Values of A/B tests: the server may give some players other values than the defaults here.</summary>
public sealed class TestABUtils(Log log)
{
    private const string SalesSession = "sales_ses";

    [Inject] private readonly IGameDynamicModel _remote = null!;

    /// <summary>Number of the session from which on the shop shows sales to the player. His first session has the number 1.</summary>
    public int MinSessionToShowSales { get; private set; } = 3;

    /// <summary>Reads the values that the server sent with the login. Called each time that the game starts.</summary>
    public void Initialize() => OnRemoteConfigLoaded(_remote.GetVariableString(SalesSession, null));

    /// <summary>Sets <see cref="MinSessionToShowSales"/> to the server's value. Null, or a text that isn't a whole number, changes nothing.</summary>
    public void OnRemoteConfigLoaded(string? salesSession)
    {
        if (salesSession is null) return;
        if (int.TryParse(salesSession, NumberStyles.None, CultureInfo.InvariantCulture, out var session))
            MinSessionToShowSales = session;
        else log.Error($"#TestAB# The server's value of {SalesSession} must be a whole number, not \"{salesSession}\"");
    }
}
