using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;
using Torvane.Kernel;

namespace Torvane.Online;

/// <summary>Receives push messages. A server sends them to the token of this device. Events are raised on the frame loop.</summary>
public interface IPushService
{
    /// <summary>Raised with the device's token. New listeners get it soon after they subscribe.</summary>
    event Action<string>? TokenReceived;
    event Action<IReadOnlyDictionary<string, string>>? MessageReceived;

    /// <summary>Returns whether this device can receive push messages.</summary>
    Task<bool> CheckDependencies();
}

/// <summary>A push service for computers, which have none: its token is random, and no message ever comes.</summary>
public sealed class SilentPushService(World world) : IPushService
{
    private readonly string _token = $"{Guid.NewGuid():N}";

    public event Action<string>? TokenReceived
    {
        add => world.Loop.Post(() => value?.Invoke(_token));
        remove { }
    }

    public event Action<IReadOnlyDictionary<string, string>>? MessageReceived { add { } remove { } }

    public Task<bool> CheckDependencies() => AsyncTask.FromResult(true);
}

/// <summary>Sends the device's token for push messages to the server after a login, once for each version of the game.</summary>
public sealed class PushMessagingController(
    World world, GameSettings gameSettings, CallFactory callFactory, IMessageBusGlobalSubscriber messageBus, IPushService service,
    AnalyticsJournal journal, DeviceIdentifiers device) : IDisposable
{
    /// <summary>
    /// Preferences with the last token that the server has accepted, and the game's version then. The support desk reads the token, too.
    /// </summary>
    public const string LAST_TOKEN_KEY = "last_token", LAST_TOKEN_VERSION = "last_token_version";

    private bool _isListening;

    /// <summary>
    /// Makes the first login since the program's start send the device's token, unless this version of the game has sent it already. Logs an error if
    /// this device can't receive messages.
    /// </summary>
    public async AsyncTask Initialize()
    {
        StopWaitingForLogin();
        messageBus.Subscribe<LoginOkEvent>(ListenForTokenAfterLogin);
        messageBus.Subscribe<EventRequestToken>(ListenForTokenOnRequest);
        if (!await service.CheckDependencies())
        {
            world.Log.Error("This device can't receive push messages");
            return;
        }
        var analytics = journal.Open("app");
        analytics.Log("collectionEnabled");
        analytics.Log("signUpMethod", ("method", "Google"));
        analytics.Log("userId", (AnalyticsJournal.DeviceId, device.GetIDFV()));
        analytics.Log("login");
    }

    public void Dispose()
    {
        StopWaitingForLogin();
        if (!_isListening) return;
        service.TokenReceived -= SendTokenIfDue;
        service.MessageReceived -= OnMessage;
        _isListening = false;
    }

    private void StopWaitingForLogin()
    {
        messageBus.UnSubscribe<LoginOkEvent>(ListenForTokenAfterLogin);
        messageBus.UnSubscribe<EventRequestToken>(ListenForTokenOnRequest);
    }

    private void ListenForTokenAfterLogin(LoginOkEvent _) => ListenForTokenAndMessages();
    private void ListenForTokenOnRequest(EventRequestToken _) => ListenForTokenAndMessages();

    private void ListenForTokenAndMessages()
    {
        if (_isListening) return;
        try
        {
            service.TokenReceived += SendTokenIfDue;
            service.MessageReceived += OnMessage;
            _isListening = true;
        }
        catch (Exception exception) { world.Log.Error(exception, "Can't listen for push messages"); }
    }

    private void SendTokenIfDue(string token)
    {
        var preferences = world.Preferences;
        var wasSent = preferences.GetText(LAST_TOKEN_KEY) != "";
        if (wasSent && preferences.GetFloat(LAST_TOKEN_VERSION, -1) == gameSettings.APP_VERSION) return;
        var call = callFactory.Create<CallUserUpdateToken>();
        call.language = LanguageUtil.GetLanguageName(world.Options.DeviceLanguage);
        call.token = token;
        call.Call(_ =>
        {
            preferences.Set(LAST_TOKEN_VERSION, gameSettings.APP_VERSION);
            preferences.Set(LAST_TOKEN_KEY, token);
        }, _ => preferences.Delete(LAST_TOKEN_KEY));
    }

    private void OnMessage(IReadOnlyDictionary<string, string> message) =>
        world.Log.Info($"Push message from {message.GetValueOrDefault("from")}");
}

public sealed class TaskInitializePushMessaging : Core.Task
{
    [Inject] private readonly PushMessagingController _controller = null!;

    protected override void DoStart() => CompleteAfter(_controller.Initialize);
}
