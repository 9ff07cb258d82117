using System.Globalization;

namespace Pax.Engine;

/// <summary>Takes the tags out of a text; what stands between them becomes letters.</summary>
internal ref struct TagReader(List<Letter> letters, int weight, float size)
{
    private const float PictureSize = 1.2f;
    private Stack<Color>? _colors; // Few texts have any, and many change each frame.
    private Stack<float>? _scales;
    private int _bold, _slanted;
    private bool? _isNumber;

    private Letter Next => new(Face.Of(_bold > 0 ? Math.Max(800, weight) : weight),
        _colors?.TryPeek(out var color) == true ? color : null, _slanted > 0, _scales?.TryPeek(out var scale) == true ? scale : 1);

    public void Read(string text)
    {
        var from = 0;
        for (var start = text.IndexOf('<'); start >= 0; start = text.IndexOf('<', start + 1))
        {
            var end = text.IndexOf('>', start);
            if (end < 0) break;
            var tag = text.AsSpan(start + 1, end - start - 1);
            if (!IsKnown(tag)) continue;
            Add(text.AsSpan(from, start - from));
            Apply(tag);
            from = end + 1;
        }
        Add(text.AsSpan(from));
    }

    private static bool IsKnown(ReadOnlySpan<char> tag) =>
        tag is "b" or "/b" or "i" or "/i" or "/color" or "/size"
        || tag.StartsWith("color=") || tag.StartsWith("size=") || tag.StartsWith("sprite name=");

    private void Apply(ReadOnlySpan<char> tag)
    {
        if (tag is "b") _bold++;
        else if (tag is "/b") _bold--;
        else if (tag is "i") _slanted++;
        else if (tag is "/i") _slanted--;
        else if (tag is "/color") _colors?.TryPop(out _);
        else if (tag is "/size") _scales?.TryPop(out _);
        else if (tag.StartsWith("size=")) (_scales ??= new()).Push(Scale(Value(tag)));
        else if (tag.StartsWith("color=")) (_colors ??= new()).Push(Color.Hex(Value(tag)));
        else letters.Add(Next with { Picture = Value(tag), Character = '\uFFFC', Advance = PictureSize * Next.Scale });
    }

    private float Scale(string wanted) => float.TryParse(wanted, CultureInfo.InvariantCulture, out var units) ? units / size : 1;

    private static string Value(ReadOnlySpan<char> tag) => tag[(tag.IndexOf('=') + 1)..].Trim('"').ToString();

    private void Add(ReadOnlySpan<char> text)
    {
        foreach (var line in text.Split('\n'))
        {
            if (line.Start.Value > 0) letters.Add(Next with { Character = '\n' });
            if (text[line].IsEmpty) continue;
            // In a number all figures are equally wide, or it trembles while it counts; in a sentence they would look loose.
            _isNumber ??= !char.IsLetter(text[line][0]);
            Next.Face.Shape(text[line], Next, _isNumber.Value, letters);
        }
    }
}
