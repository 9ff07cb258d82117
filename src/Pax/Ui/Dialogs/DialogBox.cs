using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Where a line is typed, with its speaker's name on the edge.</summary>
public sealed class DialogBox : FollowsWindow, IFrame
{
    private const float Edge = 15, Widest = 640, PlateInset = 20, PlateSeconds = 0.25f, ArrowSeconds = 0.2f;
    private const float ArrowPeriod = 0.9f, ArrowWay = 5;

    private Tween? _typing;
    private Vector2 _offset;

    public Group Whole { get; set; } = null!;
    public Group Line { get; set; } = null!;
    public Picture Background { get; set; } = null!;
    public Label Text { get; set; } = null!;
    public Label Title { get; set; } = null!;
    public Group Plate { get; set; } = null!;
    public Group Arrow { get; set; } = null!;
    public SoundSource Voice { get; set; } = null!;
    public bool IsAtTop { get; set; }

    /// <summary>However the typing ends, the line counts as typed.</summary>
    public bool IsTyping => _typing is { IsActive: true };

    public void Clear()
    {
        EndTyping();
        Text.Text = Title.Text = "";
        Line.Alpha = Plate.Alpha = 0;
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

    public void PaintName(Color plate, Color name) => (Plate.Object.Get<Picture>()!.Color, Title.Color) = (plate, name);

    public void Type(string text, string name, eAlignment place, float seconds, bool hasArrow)
    {
        EndTyping();
        ShowName(name, place);
        (Text.Text, Text.VisibleCharacters) = (text, 0);
        _typing = Text.ShowTo(Text.Characters, seconds);
        Voice.Play();
        _typing.OnEnd(_ =>
        {
            Text.VisibleCharacters = -1;
            Voice.Stop();
            if (hasArrow && Object.Exists()) Arrow.FadeTo(1, ArrowSeconds);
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

    protected override void Arrange()
    {
        var area = Object.Area!;
        var window = Object.Parent!.Area!.Rect.Width;
        var at = new Vector2(0.5f, IsAtTop ? 1 : 0);
        (area.AnchorMin, area.AnchorMax, area.Pivot) = (at, at, at);
        area.AnchoredPosition = _offset + new Vector2(0, IsAtTop ? -Theme.CountersHeight - Theme.NotchRoom - Edge : Edge + 5);
        area.SizeDelta = area.SizeDelta with { X = Math.Min(window - 2 * Edge, Widest) };
    }

    private void ShowName(string name, eAlignment place)
    {
        if (name == "")
        {
            Plate.FadeTo(0, PlateSeconds);
            return;
        }
        Title.Text = name;
        var at = place switch { eAlignment.Left => 0, eAlignment.Right => 1, _ => 0.5f };
        var area = Plate.Object.Area!;
        (area.AnchorMin, area.AnchorMax, area.Pivot) = (new Vector2(at, 1), new Vector2(at, 1), new Vector2(at, 0.5f));
        area.AnchoredPosition = new Vector2(PlateInset * (1 - 2 * at), 0);
        Plate.FadeTo(1, PlateSeconds);
    }
}
