using System.Globalization;
using System.Numerics;

namespace Pax.Engine;

public enum TextAlign { Left, Center, Right }
public enum TextRise { Top, Middle, Bottom }

/// <summary>
/// A text. It knows `&lt;b>`, `&lt;i>`, `&lt;color=#78ea59>` and pictures in the line: `&lt;sprite name=triangle>`. It wraps at
/// its area's width, and shrinks before it cuts.
/// </summary>
public sealed class Label : Graphic
{
    private const float CaretWidth = 2;

    private static readonly Color s_ink = Color.Hex("#2B3554"), s_shadow = Color.Hex("#2B3554B0"), s_mark = Color.Hex("#A9D6F8");
    private readonly TextBlock _block = new();
    private string _text = "";
    private float _size = 15, _lineHeight = 1.25f, _outline, _shadow;
    private int _weight = 700, _visibleCharacters = -1, _caret = -1;
    private TextAlign _align = TextAlign.Center;
    private TextRise _rise = TextRise.Middle;
    private bool _wraps = true, _isMarked;

    public Label()
    {
        Color = s_ink;
        CatchesPointer = false;
    }

    public string Text { get => _text; set => Set(ref _text, value, changesLayout: true); }
    public float Size { get => _size; set => Set(ref _size, value, changesLayout: true); }

    /// <summary>400 regular to 900 black.</summary>
    public int Weight { get => _weight; set => Set(ref _weight, value, changesLayout: true); }
    public TextAlign Align { get => _align; set => Set(ref _align, value); }
    public TextRise Rise { get => _rise; set => Set(ref _rise, value); }
    public float LineHeight { get => _lineHeight; set => Set(ref _lineHeight, value, changesLayout: true); }
    public bool Wraps { get => _wraps; set => Set(ref _wraps, value, changesLayout: true); }

    /// <summary>Tags don't count; all when negative.</summary>
    public int VisibleCharacters { get => _visibleCharacters; set => Set(ref _visibleCharacters, value); }

    /// <summary>How many there are, without tags.</summary>
    public int Characters
    {
        get
        {
            _block.Read(_text, _weight, _size);
            return _block.Letters.Length;
        }
    }

    /// <summary>Width of an ink outline, for text over the world.</summary>
    public float Outline { get => _outline; set => Set(ref _outline, value); }

    /// <summary>How far a darker rim reaches below the text, for text on coloured buttons. It surrounds each letter.</summary>
    public float Shadow { get => _shadow; set => Set(ref _shadow, value); }

    /// <summary>Whatever is typed next takes its place. As the caret, for one line without tags.</summary>
    public bool IsMarked { get => _isMarked; set => Set(ref _isMarked, value); }

    /// <summary>Stands before that character; none when negative.</summary>
    public int Caret { get => _caret; set => Set(ref _caret, value); }

    /// <summary>Before which character the caret stands when the player presses at that point of the area.</summary>
    public int CaretAt(float x)
    {
        var box = Object.Area!.Rect;
        Place(box);
        return StringInfo.ParseCombiningCharacters(_text).Append(_text.Length).MinBy(character => Math.Abs(box.X + Reach(character) - x));
    }

    /// <summary>The smallest box that holds it, for whoever makes one as large as the words.</summary>
    public Vector2 SizeWithin(float width)
    {
        _block.Read(_text, _weight, _size);
        return _block.SizeWithin(width, _lineHeight);
    }

    internal float NaturalWidth()
    {
        _block.Read(_text, _weight, _size);
        return _block.NaturalWidth();
    }

    internal float HeightWithin(float width)
    {
        _block.Read(_text, _weight, _size);
        return _block.HeightWithin(_wraps ? width : float.PositiveInfinity, _lineHeight);
    }

    internal override void Paint(Brush brush, Rect box)
    {
        Place(box);
        if (_isMarked) brush.Fill(Beside(box, 0, Reach(_text.Length)), s_mark);
        if (_caret >= 0) brush.Fill(Beside(box, Reach(Math.Min(_caret, _text.Length)), CaretWidth), Color);
        if (_shadow > 0) Paint(brush, box, -_shadow / 2, _outline + _shadow * 0.7f, s_shadow);
        if (_outline > 0) Paint(brush, box, 0, _outline, s_ink);
        Paint(brush, box, 0, 0, null);
    }

    /// <summary>Only as wide as its letters: beside a short word something else is seen.</summary>
    internal override bool Covers(Vector2 point, Rect box)
    {
        if (!base.Covers(point, box)) return false;
        Place(box);
        foreach (ref readonly var letter in _block.Letters)
            if (point.X >= box.X + letter.X && point.X <= box.X + letter.X + letter.Advance * _block.Size) return true;
        return false;
    }

    private void Place(Rect box)
    {
        _block.Read(_text, _weight, _size);
        _block.Set(box.Size, _lineHeight, _wraps, _align, _rise);
    }

    /// <summary>As high as its line.</summary>
    private Rect Beside(Rect box, float x, float width)
    {
        var height = _block.Size * _lineHeight;
        return new Rect(box.X + x, box.Center.Y - height / 2, width, height);
    }

    /// <summary>How far that many of its first characters reach. A line ends with its last letter, so one stands behind the spaces.</summary>
    private float Reach(int characters)
    {
        const string end = "|";
        var start = _block.Letters.IsEmpty ? 0 : _block.Letters[0].X;
        return start + (Width(_text[..characters] + end) - Width(end)) * _block.Size / _size;

        float Width(string text)
        {
            var ruler = new TextBlock();
            ruler.Read(text, _weight, _size);
            return ruler.NaturalWidth();
        }
    }

    private void Paint(Brush brush, Rect box, float lift, float outline, Color? color)
    {
        var letters = _block.Letters;
        if (_visibleCharacters >= 0) letters = letters[..Math.Min(_visibleCharacters, letters.Length)];
        foreach (ref readonly var letter in letters)
        {
            if (letter.IsSpace || letter.IsBreak) continue;
            var at = new Vector2(box.X + letter.X, box.Top - letter.Baseline + lift);
            if (letter.Picture is null)
                brush.Glyph(letter, at, _block.Size * letter.Scale, outline, color ?? letter.Color ?? Color);
            else if (color is null) PaintPicture(brush, letter, at);
        }
    }

    private void PaintPicture(Brush brush, in Letter letter, Vector2 at)
    {
        var size = letter.Advance * _block.Size;
        var box = new Rect(at.X, at.Y + 0.364f * _block.Size - size / 2, size, size);
        brush.Picture(letter.Picture!, box, Color.White with { A = Color.A });
    }
}
