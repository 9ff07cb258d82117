using System.Collections;
using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;

namespace Torvane.UI;

/// <summary>Shows the player where to touch. Each call is answered exactly once.</summary>
public interface IPointerServiceAdapter
{
    /// <param name="type">Other than 0: the hand holds still.</param>
    void PointToInterface(Area element, Vector2 offset, int type, Action callback);
    void PointToWorld(SceneObject place, Vector3 offset, int type, Action callback);
    void FollowWorldObject(SceneObject element, Vector3 offset, Action callback);
    void HidePointers(Action callback);
}

/// <summary>A line with a hand in it.</summary>
public abstract class TxtCommandPointing : TxtCommandTargetable
{
    protected string _targetTag = "";
    protected Vector3 _offset;
    protected int _type;
    protected bool _isFollow;

    /// <summary>Without one, the script goes on all the same.</summary>
    [Inject] private readonly IPointerServiceAdapter _pointerService = null!;

    protected IEnumerator PointOn(SceneObject target) => Answer((hand, done) =>
    {
        if (target.Area is { } area) hand.PointToInterface(area, _offset.AsVector2(), _type, done);
        else if (_isFollow) hand.FollowWorldObject(target, _offset, done);
        else hand.PointToWorld(target, _offset, _type, done);
    });

    protected IEnumerator HidePointers() => Answer((hand, done) => hand.HidePointers(done));

    private IEnumerator Answer(Action<IPointerServiceAdapter, Action> ask)
    {
        var hasAnswered = false;
        ask(_pointerService, () => hasAnswered = true);
        while (!hasAnswered) yield return null;
    }
}

/// <summary>POINT target [offset] [type] [FOLLOW] | POINT HIDE</summary>
public sealed class TxtCommandPoint : TxtCommandPointing
{
    private bool _isHideCommand;

    public override void Parse(string line)
    {
        var words = Read(line);
        _isHideCommand = words.Is(1, "HIDE");
        if (_isHideCommand) return;
        _isFollow = words.Has("FOLLOW");
        _targetTag = words.Need(1, "a target", eScriptName.Target);
        _offset = words.Offset(2);
        _type = words.Integer(3);
    }

    public override IEnumerator Process()
    {
        if (_isHideCommand)
        {
            yield return HidePointers();
            yield break;
        }
        ParseTarget(_targetTag);
        if (Target is not null) yield return PointOn(Target);
    }
}

/// <summary>
/// CLICK target event [NO_POINTER] [offset] [type] [FOLLOW] [BESIDES button button …]: only the target can be tapped, and the buttons
/// besides it, until the event comes that this causes; written with a stroke at its end, any that begins so. A button written as "Row_"
/// is the whole row. A target that can't be reached for some seconds holds nobody up: then everything can be tapped, until it is there.
/// Whoever closes all menus then has left the script.
/// </summary>
public sealed class TxtCommandClick(
    ICameraService cameraService, ISelectService selectService, ITxtEventService eventReceiver, UISystem screens)
    : TxtCommandPointing, ITxtEventReceiver, IInjected
{
    /// <summary>In place of an event: the target's name is the event.</summary>
    public const string NULL_EVENT = ScriptLine.Nothing;

    /// <summary>Comes from any button. So it counts only while the target, and no other, can be reached.</summary>
    public const string AnyPress = "ON_BUTTON_CLICKED";
    private const float Patience = 4, LookEverySeconds = 0.25f, SecondsUntilLost = 1;

    private string _event = "";
    private string[] _besides = [];
    private bool _pointerEnabled, _eventReached, _parentScrollEnabled;
    private double _nextLook;

    /// <summary>When its script began, since all commands are made then.</summary>
    private double _begunAt;

    /// <summary>For so many seconds the target couldn't be reached, and for so many of them the player has been back in the city.</summary>
    private float _lost, _gone;
    private ScrollView? _pausedScroll;

    public override void Parse(string line)
    {
        var words = Read(line);
        _targetTag = words.Need(1, "a target", eScriptName.Target);
        _besides = words.FindAllAfter("BESIDES", eScriptName.Target);
        _isFollow = words.Has("FOLLOW");
        _event = words.Find(2, eScriptName.Event) ?? _targetTag;
        _pointerEnabled = !words.Is(3, "NO_POINTER");
        _offset = words.Offset(4);
        _type = words.Integer(5);
    }

    void IInjected.OnInjected() => _begunAt = _world.Clock.Time;

    public void OnEvent(string eventName)
    {
        if (_eventReached || !IsAwaited(eventName) || eventName == AnyPress && !CanBeReached(Target)) return;
        _eventReached = true;
        selectService.LockAll();
    }

    private bool IsAwaited(string eventName) =>
        eventName == _event || _event.EndsWith('/') && eventName.StartsWith(_event, StringComparison.Ordinal);

    public override IEnumerator Process()
    {
        eventReceiver.AddListener(this);
        cameraService.Lock();
        try { while (!_eventReached && !HasLostPlayer) yield return Guide(); }
        finally
        {
            eventReceiver.RemoveListener(this);
            ResetParentScroll();
        }
        yield return HidePointers();
    }

    public override void OnFinish() => ResetParentScroll();

    /// <summary>Leads to the target as long as it can be reached.</summary>
    private IEnumerator Guide()
    {
        var pause = Wait.Until(() => _eventReached || _world.Clock.Time >= _nextLook);
        for (; !_eventReached && !CanBeReached(Look(_targetTag)); _lost += LookEverySeconds)
        {
            if (screens.CurrentMenuInStack is not null) _gone = 0;
            else if (HasLeftMenu && _lost > Patience && selectService.ObjectNameFilter is null) _gone += LookEverySeconds; // A film leads him, too.
            HasLostPlayer = _gone >= SecondsUntilLost;
            if (HasLostPlayer) yield break;
            if (_lost is >= Patience and < Patience + LookEverySeconds) yield return LetGo();
            _nextLook = _world.Clock.Time + LookEverySeconds;
            yield return pause;
        }
        if (_eventReached) yield break;

        var target = Target!;
        cameraService.Lock();
        selectService.Lock(target.Name, _besides); // Whoever knows what to do needn't wait for the hand.
        if (_pointerEnabled)
        {
            PauseParentScroll(target);
            var pointing = PointOn(target);
            while (!_eventReached && pointing.MoveNext()) yield return null;
        }
        _lost = 0;
        while (!_eventReached && _lost < Patience)
        {
            _nextLook = _world.Clock.Time + LookEverySeconds;
            yield return pause;
            _lost = CanBeReached(target) ? 0 : _lost + LookEverySeconds;
            // Whoever held up all taps meanwhile has let them all go: the player is led anew.
            if (_lost == 0 && selectService.ObjectNameFilter is null) yield break;
        }
    }

    /// <summary>
    /// The last open menu was closed since the script began. Otherwise the player just waits for a button in the city, which may stay
    /// away for long.
    /// </summary>
    private bool HasLeftMenu => screens.BackInCityAt > _begunAt;

    private IEnumerator LetGo()
    {
        _world.Log.Warning($"Nobody can tap {_targetTag} (line {LineNumber}): everything may be tapped until it is there");
        selectService.Unlock();
        cameraService.Unlock();
        ResetParentScroll();
        return HidePointers();
    }

    /// <summary>It is there, in sight, nothing lies over it, and a press would do something: a price may be too high.</summary>
    private bool CanBeReached(SceneObject? target)
    {
        if (!target.Exists() || !target.IsActive || target.Get<ButtonBase>() is { Interactable: false }
            || target.GetAbove<Menu>() is { HasFocus: false }) return false;
        if (target.Area is not { } area)
        {
            return _world.MainCamera?.WorldToScreen(target.Position + _offset).AsVector2() is { } place && IsOnScreen(place)
                && !_world.Pointer.IsCovered(place);
        }
        var pixel = area.ToScreen(area.Rect.Center);
        return IsOnScreen(pixel) && _world.Pointer.ElementsAt(pixel) is [var top, ..] && top.IsWithin(target);
    }

    private bool IsOnScreen(Vector2 pixel) =>
        pixel is { X: >= 0, Y: >= 0 } && pixel.X <= _world.Screen.Width && pixel.Y <= _world.Screen.Height;

    /// <summary>A list must not move away under the hand.</summary>
    private void PauseParentScroll(SceneObject target)
    {
        if (_pausedScroll is not null || target.GetAbove<ScrollView>() is not { } scroll) return;
        _pausedScroll = scroll;
        _parentScrollEnabled = scroll.Enabled;
        scroll.Enabled = false;
    }

    private void ResetParentScroll()
    {
        if (_pausedScroll.Exists()) _pausedScroll.Enabled = _parentScrollEnabled;
        _pausedScroll = null;
    }
}
