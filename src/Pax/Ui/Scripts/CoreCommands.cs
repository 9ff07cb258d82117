using System.Collections;
using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;

namespace Torvane.UI;

/// <summary>
/// CAMERA UNLOCK | LOCK [target _ offset] | CENTER target seconds [offset] | ZOOM zoom seconds | CLOSE target seconds [offset]: so
/// near that a face can be seen | HOME _ seconds: the whole practice; with NO_WAIT
/// </summary>
public sealed class TxtCommandCamera : TxtCommandTargetable
{
    private const float Rest = 0.1f;

    private string _action = "", _targetTag = "";
    private float _time, _zoom = 1;
    private Vector3 _offset;
    private bool _wait;

    [Inject] private readonly ICameraService _cameraService = null!;

    public override void Parse(string line)
    {
        var words = Read(line);
        _action = words.Need(1, "an action");
        _wait = !words.Has("NO_WAIT");
        switch (_action)
        {
            case "UNLOCK": return;
            case "HOME": break;
            case "LOCK": _targetTag = words.Find(2, eScriptName.Target) ?? ""; break;
            case "CENTER" or "CLOSE": _targetTag = words.Need(2, "a target", eScriptName.Target); break;
            case "ZOOM": (_, _zoom) = (words.Need(2, "a zoom"), words.Number(2)); break;
            default: throw new FormatException($"Invalid camera command {_action}: it must be UNLOCK, LOCK, CENTER, CLOSE, ZOOM or HOME");
        }
        if (_action != "LOCK") _time = words.Number(3);
        if (_action is not ("ZOOM" or "HOME")) _offset = words.Offset(4);
    }

    public override IEnumerator Process()
    {
        if (_targetTag != "") ParseTarget(_targetTag);
        switch (_action)
        {
            case "UNLOCK":
                _cameraService.Unlock();
                yield break;
            case "LOCK":
                if (Target is null) _cameraService.Lock();
                else _cameraService.LockOnElement(Target, _offset);
                yield break;
            case "CENTER":
                _cameraService.Lock();
                if (Target is null) yield break;
                _ = _cameraService.CenterOn(Target.Position + _offset, _time);
                break;
            case "CLOSE":
                if (Target is null) yield break;
                _cameraService.CloseUp(Target, _time, _offset);
                break;
            case "HOME":
                _cameraService.Lock();
                _cameraService.CenterOnPoint(CityCamera.FirstView, CityCamera.FirstZoom, _time);
                break;
            case "ZOOM":
                var limits = _cameraService.WorldCameraZoom;
                if (limits is not null)
                    (limits.minimumZoom, limits.maximumZoom) =
                        (Math.Min(limits.minimumZoom, _zoom), Math.Max(limits.maximumZoom, _zoom));
                _cameraService.Lock();
                _cameraService.ZoomTo(limits?.FactorOf(_zoom) ?? _zoom, _time, Ease.SineInOut);
                break;
        }
        if (_wait) yield return Wait.Seconds(_time + Rest);
    }
}

/// <summary>WAIT seconds</summary>
public sealed class TxtCommandWait : TxtCommandBase
{
    private float _time;

    public override void Parse(string line)
    {
        var words = Read(line);
        if (words.Count < 2) throw new FormatException("WAIT needs seconds");
        _time = words.Number(1);
    }

    public override IEnumerator Process() { yield return Wait.Seconds(_time); }
}

/// <summary>A line that waits for something to happen. What happened before it began doesn't count.</summary>
public abstract class TxtCommandWaiting : TxtCommandBase, ITxtEventReceiver
{
    private bool _eventReached;

    [Inject] protected readonly ITxtEventService _eventReceiver = null!;

    public override eLockType BlockType => eLockType.None;

    public void OnEvent(string eventName) => _eventReached |= Awaits(eventName);

    protected abstract bool Awaits(string eventName);

    protected IEnumerator WaitForEvent()
    {
        _eventReceiver.AddListener(this);
        try { while (!_eventReached) yield return null; }
        finally { _eventReceiver.RemoveListener(this); }
    }
}

/// <summary>WAIT_EVENT event [true: nothing can be tapped] [CHECK_HISTORY: it may have happened already]</summary>
public sealed class TxtCommandWaitEvent(ISelectService selectService) : TxtCommandWaiting
{
    private string _event = "";
    private bool _lockInput, _checkHistory;

    public override void Parse(string line)
    {
        var words = Read(line);
        _event = words.Need(1, "an event", eScriptName.Event);
        if (words.Count > 2 && !bool.TryParse(words.Find(2), out _lockInput))
            throw new FormatException("WAIT_EVENT needs true or false after the event");
        _checkHistory = words.Has("CHECK_HISTORY");
    }

    public override IEnumerator Process()
    {
        if (_checkHistory && _eventReceiver.HasBeenFired(_event)) yield break;
        if (_lockInput) selectService.LockAll();
        yield return WaitForEvent();
    }

    protected override bool Awaits(string eventName) => eventName == _event;
}

/// <summary>WAIT_MULTI_EVENT event event …: the first of them will do</summary>
public sealed class TxtCommandWaitMultipleEvents : TxtCommandWaiting
{
    private string[] _events = [];

    public override void Parse(string line)
    {
        var words = Read(line);
        words.Need(1, "an event");
        _events = words.FindAll(1, eScriptName.Event);
    }

    public override IEnumerator Process() => WaitForEvent();
    protected override bool Awaits(string eventName) => _events.Contains(eventName);
}

/// <summary>PARTICLE PLAY effect target [offset]</summary>
public sealed class TxtCommandParticle : TxtCommandTargetable
{
    private string _particleName = "", _targetTag = "";
    private Vector3 _offset;

    public override void Parse(string line)
    {
        var words = Read(line);
        var action = words.Need(1, "PLAY");
        if (action != "PLAY") throw words.Refuse(action, "PLAY");
        _particleName = words.Need(2, "an effect", eScriptName.Effect);
        _targetTag = words.Need(3, "a target", eScriptName.Target);
        _offset = words.Offset(4);
    }

    public override IEnumerator Process()
    {
        ParseTarget(_targetTag);
        if (Target is not null && _world.Templates.Make(_particleName, Target) is { } effect)
        {
            effect.LocalPosition = _offset;
            effect.Get<Particles>()?.Play();
        }
        yield return null;
    }
}

/// <summary>FILTER name: only that can be tapped, until the next line that locks</summary>
public sealed class TxtCommandFilterInput(ICameraService cameraService, ISelectService selectService) : TxtCommandBase
{
    private string _targetToFilter = "";

    public override void Parse(string line) => _targetToFilter = Read(line).Need(1, "a name", eScriptName.Target);

    public override IEnumerator Process()
    {
        cameraService.Lock();
        selectService.Lock(_targetToFilter);
        yield break;
    }
}

/// <summary>SCROLL list place [seconds]: 0 is its foot, 1 its top</summary>
public sealed class TxtCommandScroll : TxtCommandTargetable
{
    private string _targetTag = "";
    private float _value, _duration;

    public override void Parse(string line)
    {
        var words = Read(line);
        _targetTag = words.Need(1, "a list", eScriptName.Target);
        _ = words.Need(2, "a place");
        _value = words.Number(2);
        _duration = words.Number(3, without: 1);
    }

    public override IEnumerator Process()
    {
        ParseTarget(_targetTag);
        if (Target?.Get<ScrollView>() is not { } list) yield break;
        var scrolling = list.ScrollTo(list.Position with { Y = _value }, _duration);
        while (scrolling.IsActive) yield return null;
    }
}
