using Pax.Engine;
using Torvane.Kernel;

namespace Torvane.Online;

/// <summary>
/// When the player goes on at another device, calls from here are no longer answered, and whoever waits for one waits for
/// ever. So the player is told, and the game starts anew.
/// </summary>
public sealed class SessionGuard(IMessageBusGlobalSubscriber messageBus, CoreServerSettings settings)
    : IInitializable, IDisposable
{
    private string? _lostSession;

    /// <summary>Shows a popup that calls back once the player wants to go on here. Without one that is at once.</summary>
    public Action<Action>? ShowPopup { get; set; }

    public void Initialize() => messageBus.Subscribe<OnCallAnotherDeviceError>(OnAnotherDevice);
    public void Dispose() => messageBus.UnSubscribe<OnCallAnotherDeviceError>(OnAnotherDevice);

    private void OnAnotherDevice(OnCallAnotherDeviceError error)
    {
        // Other calls of the same session may still fail.
        if (_lostSession == settings.session) return;
        _lostSession = settings.session;
        if (ShowPopup is null) Restart();
        else ShowPopup(Restart);
    }

    private void Restart() => messageBus.Notify(new SyncErrorEvent(ErrorCodes.ResultSessionAnotherDevice));
}
