using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Game;

/// <summary>Counts the sessions of the player, and the days since his first one. A session begins each time that the game starts.</summary>
public interface ISessionService
{
    void AddActiveSessionToCount();
    int GetSessionCount();

    /// <summary>Calendar days between the player's first session and another moment: 0 on the same day.</summary>
    /// <param name="until">Server timestamp of that moment; null for now.</param>
    int GetDaysSinceFirstSession(int? until = null);
}

public sealed class SessionService(World world, UserModel userModel, ServerTimeController serverTime) : ISessionService
{
    private const string SESSION_COUNT_KEY = "Pax_SessionCount";

    public void AddActiveSessionToCount() => world.Preferences.Set(SESSION_COUNT_KEY, GetSessionCount() + 1);

    /// <summary>Number of sessions on this device. If the player began on another one, his first session here already counts as the second.</summary>
    public int GetSessionCount() => world.Preferences.GetInt(SESSION_COUNT_KEY, IsFirstSession() ? 0 : 1);

    public int GetDaysSinceFirstSession(int? until = null) =>
        ConvertToDayTimestamp(until ?? serverTime.GetServerTimestamp()) - ConvertToDayTimestamp(userModel.first_session);

    private bool IsFirstSession() => userModel.isfirstSessionOfDay && GetDaysSinceFirstSession() == 0;
    private static int ConvertToDayTimestamp(int timestamp) => TimeUtils.ConvertToDayTimestamp(timestamp);
}
