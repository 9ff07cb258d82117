using System.Globalization;

namespace Pax.Engine;

/// <summary>Converts a text to letters, and applies the tags in it, such as "&lt;b>". <see cref="Label"/> lists them.</summary>
internal ref struct TagReader(List<Letter> letters, int weight, float size)
{
    /// <summary>Width of a picture in the text, as a multiple of the font size.</summary>
    private const float PictureSize = 1.2f;

    // Colours and scales of the open tags. Created only when needed: few texts have such tags, and some texts change in every frame.
    private Stack<Color>? _colors;
    private Stack<float>? _scales;
    private int _openBoldTags, _openItalicTags;
    private bool? _hasDigitsOfEqualWidth;

    /// <summary>Template for the next letters: it has the style that the open tags give, but no character.</summary>
    private Letter Style => new(Face.Of(_openBoldTags > 0 ? Math.Max(800, weight) : weight),
        _colors?.TryPeek(out var color) == true ? color : null, _openItalicTags > 0, _scales?.TryPeek(out var scale) == true ? scale : 1);

    public void Read(string text)
    {
        var from = 0;
        for (var start = text.IndexOf('<'); start >= 0; start = text.IndexOf('<', start + 1))
        {
            var end = text.IndexOf('>', start);
            if (end < 0) break;
            var tag = text.AsSpan(start + 1, end - start - 1);
            if (!IsKnown(tag)) continue;
            AddLetters(text.AsSpan(from, start - from));
            Apply(tag);
            from = end + 1;
        }
        AddLetters(text.AsSpan(from));
    }

    private static bool IsKnown(ReadOnlySpan<char> tag) =>
        tag is "b" or "/b" or "i" or "/i" or "/color" or "/size"
        || tag.StartsWith("color=") || tag.StartsWith("size=") || tag.StartsWith("sprite name=");

    private void Apply(ReadOnlySpan<char> tag)
    {
        if (tag is "b") _openBoldTags++;
        else if (tag is "/b") _openBoldTags--;
        else if (tag is "i") _openItalicTags++;
        else if (tag is "/i") _openItalicTags--;
        else if (tag is "/color") _colors?.TryPop(out _);
        else if (tag is "/size") _scales?.TryPop(out _);
        else if (tag.StartsWith("size=")) (_scales ??= new()).Push(Scale(Value(tag)));
        else if (tag.StartsWith("color=")) (_colors ??= new()).Push(Color.Hex(Value(tag)));
        else letters.Add(Style with { Picture = Value(tag), Character = '\uFFFC', Advance = PictureSize * Style.Scale });
    }

    private float Scale(string wantedSize) => float.TryParse(wantedSize, CultureInfo.InvariantCulture, out var units) ? units / size : 1;

    private static string Value(ReadOnlySpan<char> tag) => tag[(tag.IndexOf('=') + 1)..].Trim('"').ToString();

    private void AddLetters(ReadOnlySpan<char> text)
    {
        foreach (var line in text.Split('\n'))
        {
            if (line.Start.Value > 0) letters.Add(Style with { Character = '\n' });
            if (text[line].IsEmpty) continue;
            // In numbers all digits have the same width, so that a running counter doesn't tremble. In sentences that would look uneven.
            var isProbablyNumber = !char.IsLetter(text[line][0]);
            _hasDigitsOfEqualWidth ??= isProbablyNumber;
            Style.Face.Shape(text[line], Style, _hasDigitsOfEqualWidth.Value, letters);
        }
    }
}
