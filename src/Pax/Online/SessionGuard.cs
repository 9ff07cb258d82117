using Pax.Engine;
using Torvane.Kernel;

namespace Torvane.Online;

/// <summary>
/// When the player goes on at another device, calls from here are no longer answered, and whoever waits for one waits for
/// ever. So the player is told, and the game starts anew.
/// </summary>
public sealed class SessionGuard(IMessageBusGlobalSubscriber messageBus) : IInitializable, IDisposable
{
    private bool _isTold;

    /// <summary>Shows a popup that calls back once the player wants to go on here. Without one the game starts anew at once.</summary>
    public Action<Action>? ShowPopup { get; set; }

    public void Initialize() => messageBus.Subscribe<OnCallAnotherDeviceError>(OnAnotherDevice);
    public void Dispose() => messageBus.UnSubscribe<OnCallAnotherDeviceError>(OnAnotherDevice);

    private void OnAnotherDevice(OnCallAnotherDeviceError error)
    {
        if (_isTold) return;
        _isTold = true;
        if (ShowPopup is null) Restart();
        else ShowPopup(Restart);
    }

    private void Restart()
    {
        _isTold = false;
        messageBus.Notify(new SyncErrorEvent(ErrorCodes.ResultSessionAnotherDevice));
    }
}
