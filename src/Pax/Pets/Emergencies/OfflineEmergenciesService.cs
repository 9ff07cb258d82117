using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Pets;

public enum eOfflineEmergencyState { NO_EMERGENCY, ONGOING, FINISHED }

/// <summary>An emergency may be promised to whoever closes the game: if he comes in time, it waits for him. Times in seconds.</summary>
public sealed class OfflineEmergenciesService(ITimeProvider clock, PaxGameStaticModel data, World world)
{
    private const string Preference = "OFFLINE_EMERGENCY_TIME";

    public int CurrentTime => clock.Time;

    private PaxConfigurationStaticModel Configuration => data.GetConfiguration() as PaxConfigurationStaticModel ?? new();

    public void SaveNotificationTime(int delay) => world.Preferences.Set(Preference, CurrentTime + delay);
    public void ClearNotification() => world.Preferences.Delete(Preference);

    public int GenerateNotificationDelay() =>
        world.Random.Int(Configuration.emergencyOfflineMinDelay, Configuration.emergencyOfflineMaxDelay);

    public int GenerateNotificationEndDelay() => Configuration.emergencyOfflineTimeout;

    public eOfflineEmergencyState GetOfflineEmergencyState()
    {
        if (!world.Preferences.Has(Preference)) return eOfflineEmergencyState.NO_EMERGENCY;
        var sinceStart = CurrentTime - world.Preferences.GetInt(Preference);
        return sinceStart > GenerateNotificationEndDelay() ? eOfflineEmergencyState.FINISHED
            : sinceStart > 0 ? eOfflineEmergencyState.ONGOING : eOfflineEmergencyState.NO_EMERGENCY;
    }
}
