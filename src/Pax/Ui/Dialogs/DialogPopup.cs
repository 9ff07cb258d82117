using System.Numerics;
using System.Text.RegularExpressions;
using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Core.Game.Utils;
using Group = Pax.Engine.Group;

namespace Torvane.UI;

/// <summary>
/// A speech box where it hides nothing, with whoever speaks beside it; the city stays bright. The box comes with its first line.
/// Lines are typed out: a tap shows the whole line, the next one dismisses it. What begins while something still moves, ends that first.
/// </summary>
public sealed partial class DialogPopup : Component, IInjected, IFrame
{
    public const string BackgroundButton = "DialogBackgroundButton";
    private const float FadeSeconds = 0.15f, LineSeconds = 0.2f, BoxSeconds = 0.2f, BoxScale = 0.5f;

    private readonly List<DialogBox> _boxes = [];
    private Group _group = null!;
    private ButtonBase _background = null!;
    private DialogBox _box = null!;
    private Sequence? _showing;
    private bool _isHiding;

    [Inject] private readonly IColorLibrary _colors = null!;
    [Inject] private readonly ISoundService _sounds = null!;

    public event Action? OnLineDismissed;

    /// <summary>The whole line stands there, typed to its end or shown by a tap.</summary>
    public event Action? OnLineFinishedDisplaying;
    public event Action? OnClose;

    public bool IsVisible { get; private set; }
    public bool IsChangingVisibility { get; private set; }
    public DialogCharacters Characters { get; private set; } = null!;
    public DialogExtraImage ExtraImage { get; private set; } = null!;

    public void OnInjected() => SetColors(DialogMessageData.DEFAULT_COLOR_CODE);

    /// <summary>A key does what a tap would do.</summary>
    public void OnFrame(float seconds)
    {
        if ((World.Input.WasPressed(Key.Enter) || World.Input.WasPressed(Key.Space)) && _background.Object.IsActive
            && World.Pointer.Filter?.IsClickable(_background.Object, pressed: true, released: false, out _) != false) Continue();
    }

    public void Show(Action? onComplete)
    {
        if (!IsVisible || _isHiding) FinishMotion();
        if (IsVisible)
        {
            onComplete?.Invoke();
            return;
        }
        IsChangingVisibility = true;
        Object.ActiveSelf = true;
        _group.Alpha = 0;
        _box.Clear();
        _showing = World.Tweens.Sequence(this).Append(_group.FadeTo(1, FadeSeconds)).Append(() => _sounds.PlaySound(Sounds.DialogAppear));
        _showing.OnEnd(_ =>
        {
            IsChangingVisibility = false;
            IsVisible = true;
            onComplete?.Invoke();
        });
    }

    public void Hide(Action? onFinished)
    {
        if (!IsVisible && !IsChangingVisibility)
        {
            onFinished?.Invoke();
            return;
        }
        FinishMotion();
        _isHiding = IsChangingVisibility = true;
        _sounds.PlaySound(Sounds.DialogDisappear);
        _showing = World.Tweens.Sequence(this).Append(_group.FadeTo(0, FadeSeconds)).Join(_box.Disappear(BoxScale, BoxSeconds));
        _showing.OnEnd(_ =>
        {
            _isHiding = IsVisible = IsChangingVisibility = false;
            if (Characters.Exists()) Empty();
            OnClose?.Invoke();
            onFinished?.Invoke();
        });
    }

    private void Empty()
    {
        _box.MoveBy(Vector2.Zero);
        SetDialogBoxData(new DialogBoxData());
        Characters.Clear();
        ExtraImage.Clear();
        Object.ActiveSelf = false;
    }

    /// <summary>Whoever says it, the box comes with it: a line that nobody sees could never be dismissed.</summary>
    public void ShowMessage(DialogMessageData message, DialogTitleData? title)
    {
        FinishMotion();
        if (!IsVisible)
        {
            Show(() => ShowMessage(message, title));
            return;
        }
        SetColors(message.colorCode);
        IsChangingVisibility = true;
        _showing = World.Tweens.Sequence(this);
        if (_box.Line.Alpha > 0) _showing.Append(_box.Line.FadeTo(0, LineSeconds));
        _showing.Append(() => Say(message, title)).Append(_box.Line.FadeTo(1, LineSeconds));
        if (_box.Whole.Alpha == 0) _showing.Join(_box.Appear(BoxScale, BoxSeconds));
        _showing.OnEnd(_ => IsChangingVisibility = false);
    }

    /// <summary>Chooses the box until all is said. Only the first one is tapped through.</summary>
    public void SetDialogBoxData(DialogBoxData data)
    {
        _background.Object.ActiveSelf = data.boxType == 0;
        var box = _boxes[Math.Clamp(data.boxType, 0, _boxes.Count - 1)];
        if (box == _box) return;
        _box.Object.ActiveSelf = false;
        _box = box;
        _box.Clear();
        _box.Object.ActiveSelf = true;
    }

    public void SetDialogBoxOffset(Vector2 offset) => _box.MoveBy(offset);

    public void SetColors(string colorCode)
    {
        foreach (var box in _boxes)
        {
            box.Background.Color = ColorOf("background", colorCode);
            box.Text.Color = ColorOf("message", colorCode);
        }
    }

    private Color ColorOf(string part, string colorCode) => _colors.GetAssociatedColor($"dialog_{part}_{colorCode}");

    protected override void OnCreated()
    {
        _group = Object.Need<Group>();
        var ui = new Layout(Object);
        _background = ui.Background(BackgroundButton, Color.Clear, Continue);
        ExtraImage = ui.Icon("", 200).At(Points.Middle, Points.Middle, 0, 90).Object.Add<DialogExtraImage>();
        var people = Object.AddChild("Characters");
        people.Add<Area>().Fill();
        Characters = people.Add<DialogCharacters>(characters => characters.Room = new SpeechRoom(Object.GetAbove<UISystem>()!));
        _boxes.Add(_box = ui.SpeechBox("SpeechBox", Characters));
        _boxes.Add(ui.SpeechBox("NoteBox", Characters));
        _boxes[1].Background.CatchesPointer = true;
        _boxes[1].Object.ActiveSelf = false;
        Object.ActiveSelf = false;
    }

    /// <summary>Whoever waited for what moves hears of its end.</summary>
    protected override void OnDestroyed() => FinishMotion();

    private void FinishMotion()
    {
        var motion = _showing;
        _showing = null;
        motion?.Complete();
    }

    private void Say(DialogMessageData message, DialogTitleData? title)
    {
        var written = message.Message(World.Texts);
        var text = KeyWord().Replace(written, $"{Theme.Good.Tag}<b>$1</b></color>");
        var name = title is null ? "" : World.Texts.Get(title.titleKey, title.titleSheet);
        if (title is not null) _box.PaintName(ColorOf("border", title.colorCode), ColorOf("title", title.colorCode));
        _box.Type(text, name, title?.alignment ?? eAlignment.Left, (float)written.Length / message.LettersPerSecond,
            hasArrow: _background.Object.ActiveSelf && message.colorCode != DialogMessageData.NARRATOR_COLOR_CODE,
            () => OnLineFinishedDisplaying?.Invoke());
    }

    private void Continue()
    {
        if (IsChangingVisibility) return;
        if (_box.IsTyping) _box.FinishLine();
        else OnLineDismissed?.Invoke();
    }

    [GeneratedRegex("<b>(.*?)</b>")]
    private static partial Regex KeyWord();
}
