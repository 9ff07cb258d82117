using Pax.Engine;
using Torvane.Kernel;

namespace Torvane.Online;

/// <summary>
/// When the player goes on at another device, calls from here are no longer answered, and whoever waits for one waits for
/// ever. So the player is told, and the game starts anew. It does so by itself when the server has forgotten the session.
/// </summary>
public sealed class SessionGuard(World world, IMessageBusGlobalSubscriber messageBus, CoreServerSettings settings)
    : IInitializable, IDisposable
{
    /// <summary>The player went on at another device, and has not come back yet.</summary>
    public bool IsElsewhere { get; private set; }

    /// <summary>Shows a popup that calls back once the player wants to go on here. Without one that is at once.</summary>
    public Action<Action>? ShowPopup { get; set; }

    public void Initialize()
    {
        messageBus.Subscribe<OnCallAnotherDeviceError>(OnAnotherDevice);
        messageBus.Subscribe<CallServerErrorEvent>(OnServerError);
        messageBus.Subscribe<LoginOkEvent>(OnLoggedIn);
    }

    public void Dispose()
    {
        messageBus.UnSubscribe<OnCallAnotherDeviceError>(OnAnotherDevice);
        messageBus.UnSubscribe<CallServerErrorEvent>(OnServerError);
        messageBus.UnSubscribe<LoginOkEvent>(OnLoggedIn);
    }

    /// <summary>For whoever keeps the player waiting: true when the server did what was asked.</summary>
    public Task<bool> Answer(CallBase call, CancellationToken owner) =>
        Answer<bool>(answer => call.Call(_ => answer(true), _ => answer(false)), owner);

    /// <summary>
    /// What comes back for <paramref name="ask"/>, or nothing once the player has gone on at another device: then no answer comes here.
    /// </summary>
    public async Task<T?> Answer<T>(Action<Action<T?>> ask, CancellationToken owner)
    {
        var isThere = false;
        var answer = default(T);
        try { ask(given =>
        {
            isThere = true;
            answer = given;
        }); }
        catch (Exception exception)
        {
            world.Log.Error(exception, "What the player waits for");
            isThere = true;
        }
        await world.Loop.Until(() => isThere || IsElsewhere, owner);
        return answer;
    }

    /// <summary>However the game came to begin anew, the player is here now.</summary>
    private void OnLoggedIn(LoginOkEvent _) => IsElsewhere = false;

    private void OnAnotherDevice(OnCallAnotherDeviceError error)
    {
        // Other calls may still fail while the player reads.
        if (IsElsewhere) return;
        IsElsewhere = true;
        if (ShowPopup is null) GoOn();
        else ShowPopup(GoOn);
    }

    private void GoOn()
    {
        IsElsewhere = false;
        Restart(ErrorCodes.ResultSessionAnotherDevice);
    }

    private void OnServerError(CallServerErrorEvent error)
    {
        if (error.ErrorCode != ErrorCodes.ResultSessionNotFound || settings.session == "" || error.Call.IsOfOldSession) return;
        settings.session = "";
        Restart(error.ErrorCode);
    }

    private void Restart(int errorCode) => messageBus.Notify(new SyncErrorEvent(errorCode));
}
