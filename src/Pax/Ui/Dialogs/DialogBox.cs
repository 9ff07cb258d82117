using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Where a line is typed, with its speaker's name on the edge.</summary>
public sealed class DialogBox : FollowsWindow, IFrame
{
    private const float PlateInset = 16, PlateSeconds = 0.25f, ArrowSeconds = 0.2f;
    private const float ArrowPeriod = 0.9f, ArrowWay = 5;

    /// <summary>Around the words; the arrow stands behind the last line.</summary>
    internal const float Side = 20, Above = 24, Below = 18, ArrowRoom = 22, PlateWidth = 104;

    /// <summary>Below that, words would stand one below the other.</summary>
    private const float NarrowestOutside = 200;

    /// <summary>So the raised button of the bar stays in sight.</summary>
    private const float AboveGround = 28;

    private Tween? _typing;
    private Vector2 _offset;
    private eAlignment _place;

    public DialogCharacters Speakers { get; set; } = null!;
    public Group Whole { get; set; } = null!;
    public Group Line { get; set; } = null!;
    public Picture Background { get; set; } = null!;
    public Label Text { get; set; } = null!;
    public Label Title { get; set; } = null!;
    public Group Plate { get; set; } = null!;
    public Group Arrow { get; set; } = null!;
    public SoundSource Voice { get; set; } = null!;

    public bool IsTyping => _typing is { IsActive: true };

    /// <summary>Hides the box until it has something to say.</summary>
    public void Clear()
    {
        EndTyping();
        Text.Text = Title.Text = "";
        Whole.Alpha = Line.Alpha = Plate.Alpha = 0;
    }

    public Motion Appear(float fromScale, float seconds)
    {
        Object.LocalScale = new Vector3(fromScale);
        Whole.Alpha = 0;
        return World.Tweens.Sequence(this).Append(Object.ScaleTo(1, seconds).Ease(Ease.BackOut)).Join(Whole.FadeTo(1, seconds));
    }

    public Motion Disappear(float toScale, float seconds) =>
        World.Tweens.Sequence(this).Append(Object.ScaleTo(toScale, seconds)).Join(Whole.FadeTo(0, seconds));

    public void MoveBy(Vector2 offset)
    {
        _offset = offset;
        Arrange();
    }

    public void PaintName(Color plate, Color name)
    {
        Plate.Object.Get<Picture>()!.Color = plate;
        Title.Color = name;
    }

    public void Type(string text, string name, eAlignment place, float seconds, bool hasArrow, Action onTyped)
    {
        EndTyping();
        Title.Text = name;
        Plate.FadeTo(name == "" ? 0 : 1, PlateSeconds);
        (Text.Text, Text.VisibleCharacters, _place) = (text, 0, name == "" ? eAlignment.Center : place);
        Arrange();
        _typing = Text.ShowTo(Text.Characters, seconds);
        Voice.Play();
        _typing.OnEnd(_ =>
        {
            Text.VisibleCharacters = -1;
            Voice.Stop();
            if (hasArrow && Object.Exists()) Arrow.FadeTo(1, ArrowSeconds);
            onTyped();
        });
    }

    public void FinishLine() => _typing?.Complete();

    public void OnFrame(float seconds)
    {
        if (Arrow.Alpha == 0) return;
        var way = ArrowWay * MathF.Sin(2 * MathF.PI * (float)(World.Clock.Time % ArrowPeriod) / ArrowPeriod);
        Arrow.Object.Area!.Pivot = new Vector2(1, way / Arrow.Object.Area.SizeDelta.Y);
    }

    /// <summary>The arrow, which comes with a typed line, goes too.</summary>
    private void EndTyping()
    {
        _typing?.Complete();
        World.Tweens.Kill(Arrow);
        Arrow.Alpha = 0;
    }

    /// <summary>
    /// As large as the words, beside whoever says them: on his outer side if somebody else would be covered, and there is room.
    /// </summary>
    protected override void Arrange()
    {
        var area = Object.Area!;
        var window = Object.Parent!.Area!.Rect;
        var room = Speakers.Room.Find(window);
        var isOutside = room.Left > NarrowestOutside && Speakers.AnyBeside(_place);
        var most = room.Width - (_place == eAlignment.Center ? 0 : DialogCharacters.Width);
        if (isOutside) most = Math.Min(most, room.Left);
        var words = Text.SizeWithin(most - 2 * Side - ArrowRoom);
        area.SizeDelta = new Vector2(Math.Max(words.X, Title.Text == "" ? 0 : PlateWidth) + 2 * Side + ArrowRoom, words.Y + Above + Below);
        var (share, x) = _place switch
        {
            eAlignment.Left when isOutside => (1, room.Left + DialogCharacters.BehindBox),
            eAlignment.Right when isOutside => (0, room.Right - DialogCharacters.BehindBox),
            eAlignment.Left => (0, room.Left + DialogCharacters.Width),
            eAlignment.Right => (1, room.Right - DialogCharacters.Width),
            _ => (0.5f, room.Middle),
        };
        area.AnchorMin = Vector2.Zero;
        area.AnchorMax = Vector2.Zero;
        area.Pivot = new Vector2(share, 0);
        area.AnchoredPosition = _offset + new Vector2(x, room.Ground + AboveGround);
        var plate = Plate.Object.Area!;
        plate.AnchorMin = new Vector2(share, 1);
        plate.AnchorMax = new Vector2(share, 1);
        plate.Pivot = new Vector2(share, 0.5f);
        plate.AnchoredPosition = new Vector2(PlateInset * (1 - 2 * share), 0);
    }
}
