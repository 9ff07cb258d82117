using System.Numerics;
using System.Runtime.InteropServices;

namespace Pax.Engine;

/// <summary>A glyph, or a picture in the line, in its place: measured from the upper left corner of the text, y down.</summary>
internal record struct Letter(Face Face, Color? Color, bool IsSlanted, float Scale, string? Picture = null)
{
    public ushort Glyph;
    public char Character;
    public float Advance;
    public float X, Baseline;
    public readonly bool IsSpace => Character == ' ';
    public readonly bool IsBreak => Character == '\n';

    /// <summary>Scripts without spaces may break before any sign.</summary>
    public readonly bool MayStartLine => Character is >= '\u2E80' and < '\uFE00';

    /// <summary>As in "9 %".</summary>
    public readonly bool StaysWithWordBefore => Character == '%';
}

/// <summary>
/// A text with its tags read, its glyphs found and its lines broken. Glyphs are measured once, in parts of the text's size;
/// breaking lines for another width or size is plain arithmetic.
/// </summary>
internal sealed class TextBlock
{
    /// <summary>Text shrinks to this part of its size before it is cut.</summary>
    private const float SmallestShare = 0.6f;
    private readonly List<Letter> _letters = [];
    private readonly List<(int First, int End, float Width)> _lines = [];
    private (string Text, int Weight, float Size) _read = ("", 0, 1);
    private (Vector2 Room, float LineHeight, bool Wraps, TextAlign Align, TextRise Rise) _set;
    private bool _isCut;

    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(_letters);

    /// <summary>The size it got: smaller than asked for when the room was short.</summary>
    public float Size { get; private set; }

    public void Read(string text, int weight, float size)
    {
        if (_read == (text, weight, size)) return;
        _read = (text, weight, size);
        ReadAgain();
    }

    /// <summary>Width of the longest line when nothing wraps.</summary>
    public float NaturalWidth()
    {
        if (_isCut) ReadAgain();
        BreakLines(float.PositiveInfinity);
        return Widest() * _read.Size;
    }

    public float HeightWithin(float width, float lineHeight)
    {
        if (_isCut) ReadAgain();
        BreakLines(width / _read.Size);
        return _lines.Count * lineHeight * _read.Size;
    }

    /// <summary>What it takes up in no more lines than it needs at that width, about equally long.</summary>
    public Vector2 SizeWithin(float width, float lineHeight)
    {
        var height = HeightWithin(width, lineHeight);
        if (_lines.Count > 1) BalanceLines(Widest());
        return new Vector2(Widest() * _read.Size, height);
    }

    /// <summary>Puts every letter in its place within a box. Text that is too long shrinks, then loses its end.</summary>
    public void Set(Vector2 room, float lineHeight, bool wraps, TextAlign align, TextRise rise)
    {
        var wanted = (room, lineHeight, wraps, align, rise);
        if (_set == wanted) return;
        if (_isCut) ReadAgain();
        _set = wanted;
        Size = _read.Size;
        while (!Fits(room, lineHeight, wraps) && Size > _read.Size * SmallestShare) Size *= 0.96f;
        if (!Fits(room, lineHeight, wraps)) Cut(room, lineHeight);
        else if (align == TextAlign.Center && _lines.Count > 1) BalanceLines(Widest());
        Place(room, lineHeight, align, rise);
    }

    private void ReadAgain()
    {
        _set = default;
        _isCut = false;
        _letters.Clear();
        new TagReader(_letters, _read.Weight, _read.Size).Read(_read.Text);
    }

    private bool Fits(Vector2 room, float lineHeight, bool wraps)
    {
        BreakLines(wraps ? room.X / Size : float.PositiveInfinity);
        return Widest() * Size <= room.X + 0.5f && (_lines.Count == 1 || _lines.Count * lineHeight * Size <= room.Y + 0.5f);
    }

    /// <summary>Ends the text with a … where the room ends.</summary>
    private void Cut(Vector2 room, float lineHeight)
    {
        var last = Math.Clamp((int)(room.Y / (lineHeight * Size)), 1, _lines.Count) - 1;
        for (var i = 0; i < last; i++)
            if (_lines[i].Width * Size > room.X + 0.5f) last = i;
        var (first, end, _) = _lines[last];
        if (end == first) return;
        var dots = new List<Letter>();
        _letters[first].Face.Shape("…", _letters[end - 1] with { Picture = null }, false, dots);
        var width = dots[0].Advance;
        var cut = first;
        while (cut < end && (width + _letters[cut].Advance) * Size <= room.X) width += _letters[cut++].Advance;
        while (cut > first && _letters[cut - 1].IsSpace) width -= _letters[--cut].Advance;
        _letters.RemoveRange(cut, _letters.Count - cut);
        _letters.AddRange(dots);
        _lines.RemoveRange(last, _lines.Count - last);
        _lines.Add((first, _letters.Count, width));
        _isCut = true;
    }

    private float Widest()
    {
        var widest = 0f;
        foreach (var line in _lines) widest = Math.Max(widest, line.Width);
        return widest;
    }

    private void BreakLines(float width)
    {
        _lines.Clear();
        var first = 0;
        var mayBreakAt = -1;
        var at = 0f;
        var upToBreak = 0f;
        var withoutSpace = 0f;
        for (var i = 0; i < _letters.Count; i++)
        {
            var letter = _letters[i];
            if (letter.IsBreak)
            {
                _lines.Add((first, i, withoutSpace));
                first = i + 1;
                mayBreakAt = -1;
                at = 0;
                withoutSpace = 0;
                continue;
            }
            if (i > first && !letter.StaysWithWordBefore && (_letters[i - 1].IsSpace || letter.MayStartLine))
            {
                mayBreakAt = i;
                upToBreak = withoutSpace;
            }
            at += letter.Advance;
            if (letter.IsSpace) continue;
            withoutSpace = at;
            // A hair more than the room is a rounding error: a text always fits the width it asked for.
            if (at <= width * 1.0001f || mayBreakAt < 0) continue;
            _lines.Add((first, mayBreakAt, upToBreak));
            i = mayBreakAt - 1;
            first = mayBreakAt;
            mayBreakAt = -1;
            at = 0;
            withoutSpace = 0;
        }
        _lines.Add((first, _letters.Count, withoutSpace));
    }

    /// <summary>About equally long, as many as they are: a last word alone in the middle looks lost.</summary>
    private void BalanceLines(float enough)
    {
        var lines = _lines.Count;
        var tooNarrow = 0f;
        for (var i = 0; i < 8; i++)
        {
            var width = (enough + tooNarrow) / 2;
            BreakLines(width);
            if (_lines.Count > lines || Widest() > width * 1.0001f) tooNarrow = width;
            else enough = width;
        }
        BreakLines(enough);
    }

    private void Place(Vector2 room, float lineHeight, TextAlign align, TextRise rise)
    {
        var letters = CollectionsMarshal.AsSpan(_letters);
        var free = room.Y - _lines.Count * lineHeight * Size;
        var top = rise switch { TextRise.Top => 0, TextRise.Middle => free / 2, _ => free };
        foreach (var (first, end, lineWidth) in _lines)
        {
            var space = room.X - lineWidth * Size;
            var x = align switch { TextAlign.Left => 0, TextAlign.Center => space / 2, _ => space };
            // Capital letters are 0.727 high: so they stand in the middle of their line.
            var baseline = top + (lineHeight / 2 + 0.364f) * Size;
            for (var i = first; i < end; i++)
            {
                letters[i].X = x;
                letters[i].Baseline = baseline;
                x += letters[i].Advance * Size;
            }
            top += lineHeight * Size;
        }
    }
}
