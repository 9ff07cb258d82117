using Newtonsoft.Json;
using Pax.Engine;
using torvane.json;
using Torvane.Core;
using Torvane.Kernel;
using Torvane.Messaging;

namespace Torvane.Online;

/// <summary>Which session a call carries: the one at its creation, the one when it is sent, or none.</summary>
public enum ECallSession { AtCreation, WhenSent, None }

/// <summary>An urgent call goes before all that wait; one that can't wait at all is sent beside whatever is under way.</summary>
public enum ePriority { PRIORITY_NORMAL, PRIORITY_URGENT, PRIORITY_NOW }

/// <summary>Told when a call starts and when it was answered. Nobody in this game listens.</summary>
public interface IServerCallEventsListener
{
    void OnServerCallStart(CallBase call);
    void OnServerCallFinished(CallBase call, bool success);
}

public sealed record OnCallBaseOk(CallBase CallObject) : IMessageBusEvent;

/// <summary>The player went on elsewhere, so this session is over.</summary>
public sealed record OnCallAnotherDeviceError(CallBase CallObject) : IMessageBusEvent;

/// <summary>
/// One request to the server, made by the <see cref="CallFactory"/>. A reply fills the members marked as JSON and no others.
/// The player's live records are among them and change in place.
/// </summary>
[JsonObject(MemberSerialization.OptIn, ItemNullValueHandling = NullValueHandling.Ignore)]
public abstract class CallBase(string command, ECallSession carriedSession = ECallSession.AtCreation) : IInjected
{
    [Inject] private readonly IWebCallEngine _callEngine = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;
    [Inject] private readonly KernelSettings _kernelSettings = null!;
    [Inject] private readonly ServerTimeController _serverTime = null!;
    [Inject] private readonly IAnalyticsProvider _analytics = null!;
    [Inject] private readonly IJsonSystem _json = null!;

    [Inject(Optional = true)] private readonly IServerCallEventsListener? _listener = null;
    private Action<CallBase>? _onOk;
    private Action<CallBase>? _onFail;

    [Inject] protected World World { get; private set; } = null!;
    [Inject] protected CoreServerSettings ServerSettings { get; private set; } = null!;
    [Inject] protected IMessageBusGlobalSubscriber MessageBus { get; private set; } = null!;

    public string command { get; protected set; } = command;

    /// <summary>Neither callback will come: the player went on elsewhere, or the game began anew.</summary>
    public bool IsForgotten { get; internal set; }

    /// <summary>In the order in which they were added.</summary>
    public OrderedDictionary<string, object?> callParameters { get; } = [];

    public virtual ePriority priority => ePriority.PRIORITY_NORMAL;

    /// <summary>How often it may still be sent when no answer comes.</summary>
    public int leftTries { get; set; }

    /// <summary>No answer within this time counts as none at all.</summary>
    public virtual double SecondsToWait => 30;

    /// <summary>1 when the server did what was asked.</summary>
    [JsonProperty] public int result { get; set; }
    [JsonProperty] public int errorCode { get; set; } = -1;

    [JsonProperty, Inject] public UserModel player { get; private set; } = null!;
    [JsonProperty, Inject] public IGameDynamicModel dynamicData { get; private set; } = null!;
    [JsonProperty, Inject] public IGameStaticModel gameData { get; private set; } = null!;

    /// <summary>A value given twice is replaced and keeps its place.</summary>
    public void AddParameter(string name, object? value) => callParameters[name] = value;

    /// <summary>Once the reply is there, calls back one of the two, unless the session ended elsewhere.</summary>
    public virtual void Call(Action<CallBase>? onOk = null, Action<CallBase>? onFail = null)
    {
        if (carriedSession == ECallSession.WhenSent) AddParameter("session", ServerSettings.session);
        AddParameter("version", _gameSettings.APP_VERSION);
        AddParameter("protocol_version", 2);
        AddParameter("os", "ANDROID");
        AddParameter("time_zone_diff", _serverTime.GetHoursDifferenceWithServer());

        // If the answer gets lost, the server knows the call again and doesn't carry it out twice. The world's chance repeats
        // itself, so it can't make the key.
        AddParameter("call_key", Guid.NewGuid().ToString("N"));
        _onOk = onOk;
        _onFail = onFail;
        _listener?.OnServerCallStart(this);
        _callEngine.AddNewCall(this);
    }

    /// <summary>For whoever waits over frames: true when the server did what was asked.</summary>
    public async Task<bool> Answer()
    {
        bool? isOk = null;
        Call(_ => isOk = true, _ => isOk = false);
        await World.Loop.Until(() => isOk is not null || IsForgotten);
        return isOk == true;
    }

    /// <summary>Left over from before a new login: what becomes of it says nothing about the game that runs.</summary>
    public bool IsOfOldSession => callParameters.GetValueOrDefault("session") is string sent && sent != ServerSettings.session;

    /// <summary>Called by the engine when the reply, or the lack of one, is noted in here.</summary>
    public void ProcessResult()
    {
        if (result == ErrorCodes.ResultOK)
        {
            OnTerminatedOk();
            return;
        }
        var isElsewhere = errorCode == ErrorCodes.ResultSessionAnotherDevice && !IsOfOldSession;
        if (isElsewhere) MessageBus.Notify(new OnCallAnotherDeviceError(this));
        Report(isElsewhere ? "RESULT 2 ANOTHER DEVICE SESSION" : $"RESULT 2 ON CALL {command}");
        IsForgotten = isElsewhere && _kernelSettings.BlockCallOnInvalidSession;
        if (!IsForgotten) OnTerminatedFail();
    }

    /// <summary>Whoever waits for the answer gets it, whatever becomes of the report.</summary>
    private void Report(string name)
    {
        try
        {
            var texts = this.ParametersToReport().ToDictionary(
                parameter => parameter.Key, parameter => parameter.Value as string ?? _json.SerializeObject(parameter.Value));
            _analytics.SendEvent(new ErrorEvent(name, ErrorEvent.ESeverity.Warning, _json.SerializeObject(texts)));
        }
        catch (Exception exception) { World.Log.Error(exception, name); }
    }

    void IInjected.OnInjected()
    {
        if (carriedSession == ECallSession.AtCreation) AddParameter("session", ServerSettings.session);
        OnInject();
    }

    /// <summary>For parameters that are known from the start.</summary>
    protected virtual void OnInject() { }

    /// <summary>Whoever overrides it works first and runs this last.</summary>
    protected virtual void OnTerminatedOk()
    {
        MessageBus.Notify(new OnCallBaseOk(this));
        _listener?.OnServerCallFinished(this, true);
        _onOk?.Invoke(this);
    }

    protected virtual void OnTerminatedFail()
    {
        _listener?.OnServerCallFinished(this, false);
        _onFail?.Invoke(this);
    }
}
