using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Game;

/// <summary>How often the player has come, and since when.</summary>
public interface ISessionService
{
    /// <summary>Each time the game begins to play.</summary>
    void AddActiveSessionToCount();
    int GetSessionCount();

    /// <param name="until">In the server's time; null for now.</param>
    int GetDaysSinceFirstSession(int? until = null);
}

public sealed class SessionService(World world, UserModel userModel, ServerTimeController serverTime) : ISessionService
{
    private const string SESSION_COUNT_KEY = "Pax_SessionCount";

    public void AddActiveSessionToCount() => world.Preferences.Set(SESSION_COUNT_KEY, GetSessionCount() + 1);

    /// <summary>Whoever comes to a new device has played before.</summary>
    public int GetSessionCount() => world.Preferences.GetInt(SESSION_COUNT_KEY, IsFirstSession() ? 0 : 1);

    public int GetDaysSinceFirstSession(int? until = null) =>
        ConvertToDayTimestamp(until ?? serverTime.GetServerTimestamp()) - ConvertToDayTimestamp(userModel.first_session);

    private bool IsFirstSession() => userModel.isfirstSessionOfDay && GetDaysSinceFirstSession() == 0;
    private static int ConvertToDayTimestamp(int timestamp) => TimeUtils.ConvertToDayTimestamp(timestamp);
}
