using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Pax.Engine;

/// <summary>One weight of the typeface, measured in parts of the text's size, so that no layout depends on a window.</summary>
internal sealed class Face
{
    private static readonly (int Weight, Lazy<Face> Face)[] s_faces =
    [
        (400, new(() => new Face("Inter-Regular.otf"))),
        (600, new(() => new Face("Inter-SemiBold.otf"))),
        (700, new(() => new Face("Inter-Bold.otf"))),
        (800, new(() => new Face("Inter-ExtraBold.otf"))),
        (900, new(() => new Face("Inter-Black.otf"))),
    ];

    private static readonly Feature[] s_equalFigures = [new(new Tag('t', 'n', 'u', 'm'), 1)];

    /// <summary>Worlds that run side by side have one each.</summary>
    [ThreadStatic] private static HarfBuzzSharp.Buffer? s_buffer;

    private readonly Font _shaper;
    private readonly float _unitsPerEm;

    private Face(string file)
    {
        using var stream = typeof(Face).Assembly.GetManifestResourceStream(file)!;
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        Typeface = SKTypeface.FromData(SKData.CreateCopy(bytes));
        var memory = Marshal.AllocHGlobal(bytes.Length);
        Marshal.Copy(bytes, 0, memory, bytes.Length);
        var face = new HarfBuzzSharp.Face(new Blob(memory, bytes.Length, MemoryMode.ReadOnly), 0);
        _unitsPerEm = face.UnitsPerEm;
        _shaper = new Font(face);
        _shaper.SetFunctionsOpenType();
    }

    public SKTypeface Typeface { get; }

    /// <summary>The face of a weight, or the next heavier one there is.</summary>
    public static Face Of(int weight)
    {
        foreach (var (has, face) in s_faces)
            if (has >= weight) return face.Value;
        return s_faces[^1].Face.Value;
    }

    /// <summary>Turns text into glyphs, with kerning; what else there is to say of each, the given letter says.</summary>
    public void Shape(ReadOnlySpan<char> text, Letter like, bool hasEqualFigures, List<Letter> letters)
    {
        var buffer = s_buffer ??= new HarfBuzzSharp.Buffer();
        buffer.ClearContents();
        buffer.AddUtf16(text);
        buffer.GuessSegmentProperties();
        _shaper.Shape(buffer, hasEqualFigures ? s_equalFigures : []);
        var glyphs = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (var i = 0; i < glyphs.Length; i++)
            letters.Add(like with
            {
                Glyph = (ushort)glyphs[i].Codepoint,
                Character = text[(int)glyphs[i].Cluster],
                Advance = places[i].XAdvance / _unitsPerEm * like.Scale,
            });
    }
}
