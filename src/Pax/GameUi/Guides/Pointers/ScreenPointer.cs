using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// A hand over the interface. Its fingertip comes from below right, on the right half of the window from below left, and goes
/// wherever its element goes. It hides no words: something wide is touched at its end by a hand that lies beside it, and so is a button
/// with its name below it, for below that may be another one. What stands at the window's foot is touched from above, for there its
/// neighbours stand on both sides.
/// </summary>
public sealed class ScreenPointer : Component, ILateFrame
{
    private const float HideSeconds = 0.25f, MoveSeconds = 0.5f, FadeSeconds = 0.15f;
    private const float Smallest = 90, Largest = 190, Air = 34;

    /// <summary>The fingertip touches the lower edge, or the outer one where there is no room below: the word stays to be read.</summary>
    private const float Touch = 9, HandHeight = 84, Wide = 200, Foot = 30;

    private Group _group = null!;
    private Area _hand = null!, _spot = null!;
    private Tapping _tapping = null!;
    private Area? _element;

    /// <summary>The lowest label of the element. It may hang below it, and the hand must not cover it.</summary>
    private Area? _lastWords;
    private Vector2 _offset;
    private Sequence? _sequence;

    public bool IsVisible { get; private set; }

    /// <summary>Over every menu and what is said.</summary>
    public static ScreenPointer Make(UISystem uiSystem)
    {
        var thing = uiSystem.Object.AddChild("ScreenPointer");
        thing.Add<Canvas>(canvas =>
        {
            canvas.HasOwnOrder = true;
            canvas.Order = 650;
        });
        thing.Need<Area>().Fill();
        var ui = new Layout(thing);
        var spot = ui.Picture("spot", Smallest, Smallest);
        var hand = ui.Icon("hand", 84);
        spot.CatchesPointer = false;
        hand.CatchesPointer = false;
        return thing.Add<ScreenPointer>(pointer =>
        {
            pointer._spot = spot.Object.Area!;
            pointer._hand = hand.Object.Area!;
            pointer._hand.Pivot = Tapping.Fingertip;
            pointer._tapping = hand.Object.Add<Tapping>();
            pointer._group = thing.Add<Group>();
            pointer._group.Alpha = 0;
            thing.ActiveSelf = false;
        });
    }

    /// <summary>A hand that is seen disappears first, so that the eye follows it.</summary>
    public void ShowPointerOver(Area? element, Vector2 offset, bool isStatic, Action? onFinished)
    {
        if (!element.Exists())
        {
            World.Log.Error("Unable to show pointer over null object.");
            onFinished?.Invoke();
            return;
        }
        _sequence?.Kill();
        Object.ActiveSelf = true;
        _sequence = World.Tweens.Sequence(this);
        if (IsVisible) _sequence.Append(_group.FadeTo(0, FadeSeconds)).Interval(MoveSeconds - FadeSeconds);
        _sequence.Append(() =>
        {
            _element = element;
            _offset = offset;
            _tapping.IsStill = isStatic;
            IsVisible = true;
            _lastWords = element.Object.GetAllBelow<Label>().Where(static label => label.Text != "")
                .Select(static label => label.Object.Area!).MinBy(FootOf);
            Follow();
            _group.FadeTo(1, FadeSeconds);
        }).OnEnd(_ => onFinished?.Invoke());
    }

    /// <summary>Takes as long for a hand that isn't seen.</summary>
    public void HideScreenPointer(Action? onFinished)
    {
        _sequence?.Kill();
        (IsVisible, _element) = (false, null); // What was pressed may leave with its menu. The hand fades where it is.
        _sequence = World.Tweens.Sequence(this).Append(_group.FadeTo(0, HideSeconds));
        _sequence.OnEnd(_ =>
        {
            if (!IsVisible && Object.Exists()) Object.ActiveSelf = false;
            onFinished?.Invoke();
        });
    }

    /// <summary>An element that is switched off or gone leaves the hand where it was: its place may be another's by then.</summary>
    public void OnLateFrame(float seconds)
    {
        if (_element is { Object.IsActive: true }) Follow();
    }

    private void Follow()
    {
        if (!_element.Exists() || Object.Area is not { } window) return;
        var lower = window.FromScreen(_element.ToScreen(_element.Rect.Min));
        var upper = window.FromScreen(_element.ToScreen(_element.Rect.Max));
        var place = (lower + upper) / 2 + _offset - window.Rect.Center;
        var size = upper - lower;
        // A button in the middle is touched at its left end, also where rounding moves it a little.
        var side = place.X > -1 ? -1 : 1;
        var isWide = size.X > Wide;
        if (isWide)
        {
            place.X = place.X + side * (size.X - HandHeight) / 2;
            size.X = HandHeight;
        }
        _spot.SizeDelta = new Vector2(Math.Clamp(Math.Min(size.X, size.Y) + Air, Smallest, Largest));
        _spot.AnchoredPosition = place;

        var foot = _lastWords.Exists() ? Math.Min(lower.Y, FootOf(_lastWords)) : lower.Y;
        var below = foot - window.Rect.Y;
        var isAbove = !isWide && below <= Foot;
        var lies = isWide || !isAbove && foot < lower.Y - Touch;
        var inWindow = window.Rect.Width / 2 - HandHeight;
        _hand.AnchoredPosition = lies || !isAbove && below <= HandHeight
            ? place with { X = side * Math.Min(side * place.X + size.X / 2 - Touch, inWindow) }
            : place + new Vector2(0, (isAbove ? 1 : -1) * (size.Y / 2 - Touch));
        _hand.Object.LocalScale = new Vector3(side, isAbove ? -1 : 1, 1);
        _tapping.Lean = lies ? Tapping.Lying : Tapping.Leaning;
    }

    private float FootOf(Area area) => Object.Area!.FromScreen(area.ToScreen(area.Rect.Min)).Y;
}

/// <summary>A hand taps every now and then.</summary>
public sealed class Tapping : Component, IFrame
{
    /// <summary>Where the fingertip is in the hand's picture, from 0 to 1.</summary>
    public static readonly Vector2 Fingertip = new(0.47f, 0.92f);
    private const float Period = 0.8f, Way = 9;

    /// <summary>From upright, in radians.</summary>
    public const float Leaning = 0.42f, Lying = 1.4f;

    public float Lean { get; set; } = Leaning;
    public bool IsStill { get; set; }

    public void OnFrame(float seconds)
    {
        var away = IsStill ? 0 : Way * MathF.Pow(MathF.Sin(MathF.PI * (float)(World.Clock.Time % Period) / Period), 2);
        Object.Area!.Pivot = Fingertip + new Vector2(0, away / Object.Area.SizeDelta.Y);
        Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Lean * Object.LocalScale.X * Object.LocalScale.Y);
    }
}
