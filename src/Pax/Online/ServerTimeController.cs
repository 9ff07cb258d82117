using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.Kernel;
using Torvane.Messaging;

namespace Torvane.Online;

/// <summary>
/// The game's "now": the server's time at login, moved on by the device's own clock. Before any login it is the device's time.
/// </summary>
public sealed class ServerTimeController(World world, IMessageBusGlobalSubscriber messageBus) : ITimeProvider, ITickable
{
    private int _serverReferenceTime;
    private int _localTimeWhenReferenceSetted;
    private float _timeElapsed;

    public sealed record SecondElapsedEvent(int Time) : IMessageBusEvent;

    public int Time => _serverReferenceTime + GetDelta();

    public int ServerReferenceTime
    {
        set => (_serverReferenceTime, _localTimeWhenReferenceSetted) = (value, DeviceTime);
    }

    private int DeviceTime => world.Clock.UtcNow.ToTimestamp();

    public int GetDelta() => DeviceTime - _localTimeWhenReferenceSetted;
    public int GetServerTimestamp() => Time;
    public DateTime GetServerTime() => DateTime.UnixEpoch.AddSeconds(Time);

    /// <summary>Whole hours: a zone at UTC−3:30 gives −3.</summary>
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
}
