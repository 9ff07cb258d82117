using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.Kernel;
using Torvane.Messaging;

namespace Torvane.Online;

/// <summary>
/// The server's clock: its time at the last login, plus the time that has passed since then on this computer. Before the first login it
/// shows the computer's time.
/// </summary>
public sealed class ServerTimeController(World world, IMessageBusGlobalSubscriber messageBus) : ITimeProvider, ITickable
{
    private int _serverReferenceTime;
    private int _localTimeWhenReferenceSetted;
    private float _timeElapsed;

    /// <summary>The server's time, as a Unix timestamp in seconds.</summary>
    public int Time => _serverReferenceTime + GetDelta();

    /// <summary>Sets the clock to this Unix timestamp. Each login does it.</summary>
    public int ServerReferenceTime
    {
        set
        {
            _serverReferenceTime = value;
            _localTimeWhenReferenceSetted = DeviceTime;
        }
    }

    private int DeviceTime => world.Clock.UtcNow.ToTimestamp();

    /// <summary>Seconds that have passed since <see cref="ServerReferenceTime"/> was set, by the computer's clock.</summary>
    public int GetDelta() => DeviceTime - _localTimeWhenReferenceSetted;
    public int GetServerTimestamp() => Time;
    public DateTime GetServerTime() => DateTime.UnixEpoch.AddSeconds(Time);

    /// <summary>Difference between the player's local time and UTC in whole hours. At UTC−3:30 it is −3.</summary>
    public int GetHoursDifferenceWithServer() => world.Clock.LocalOffset.Hours;

    public void Tick()
    {
        if (_timeElapsed < 1)
        {
            _timeElapsed += world.Clock.FrameSeconds;
            return;
        }
        _timeElapsed -= 1;
        messageBus.Notify(new SecondElapsedEvent(Time));
    }

    /// <summary>Sent once a second, with the server's time as a Unix timestamp.</summary>
    public sealed record SecondElapsedEvent(int Time) : IMessageBusEvent;
}
