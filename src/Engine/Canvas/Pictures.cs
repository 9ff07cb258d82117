using System.Numerics;
using SkiaSharp;

namespace Pax.Engine;

/// <summary>
/// All pictures by name. What is shown is drawn once at its size in pixels and kept on a sheet, glyphs too.
/// </summary>
public sealed class Pictures(World world)
{
    private const int SheetSize = 2048;
    private const int MostSheets = 3;
    private readonly PictureFiles _files = new(world.Content, world.Log);
    private readonly Dictionary<(string Name, int Width, int Height, float Rounding), Spot> _pictures = [];
    private readonly Dictionary<GlyphKey, Spot> _glyphs = [];
    private readonly List<Sheet> _sheets = [];

    /// <summary>A white glyph, a quarter of a pixel per phase to the right; with an outline, that and what it holds.</summary>
    internal readonly record struct GlyphKey(Face Face, ushort Glyph, bool IsSlanted, float Size, int Phase, float Outline);

    public IEnumerable<string> Names => _files.Names;
    public bool Has(string name) => _files.Has(name);

    /// <summary>Whoever notices it says it alike, so that the report of all content has it once.</summary>
    public static string Missing(string name) => $"There is no picture {name} in pictures/ or its names.json";

    /// <summary>A drawing that came later than the game. Whoever shows its name already goes on with the old one.</summary>
    public void Add(string name, string svg)
    {
        _files.Add(name, svg);
        _pictures.Clear();
    }

    /// <summary>What was added; the game's own picture of that name counts again.</summary>
    public void Remove(string name)
    {
        _files.Remove(name);
        _pictures.Clear();
    }

    /// <summary>The size it was drawn for, in units.</summary>
    public Vector2 SizeOf(string name)
    {
        var frame = _files.Read(name).CullRect;
        return new Vector2(frame.Width, frame.Height);
    }

    /// <summary>A picture that many pixels wide and high, its corners cut round by a share of the width.</summary>
    internal Spot Get(string name, int width, int height, float rounding = 0)
    {
        width = Math.Clamp(width, 1, SheetSize - 2);
        height = Math.Clamp(height, 1, SheetSize - 2);
        var key = (name, width, height, rounding);
        return _pictures.TryGetValue(key, out var known) ? known : _pictures[key] = Draw(name, width, height, rounding);
    }

    internal Spot Get(in GlyphKey key) => _glyphs.TryGetValue(key, out var known) ? known : _glyphs[key] = Draw(key);

    /// <summary>
    /// When the sheets are full of old sizes, starts anew; whoever drew with them must draw again. The sheets themselves stay: each
    /// takes megabytes, and while a window is resized they fill up again and again.
    /// </summary>
    internal bool TryClean()
    {
        if (_sheets.Count <= MostSheets || !_sheets[MostSheets].IsUsed) return false;
        _pictures.Clear();
        _glyphs.Clear();
        foreach (var sheet in _sheets) sheet.Clear();
        return true;
    }

    private Spot Draw(string name, int width, int height, float rounding)
    {
        var picture = _files.Read(name);
        return Draw(width, height, Vector2.Zero, canvas =>
        {
            using var frame = new SKRoundRect(new SKRect(0, 0, width, height), rounding * width);
            if (rounding > 0) canvas.ClipRoundRect(frame, antialias: true);
            canvas.Scale(width / picture.CullRect.Width, height / picture.CullRect.Height);
            canvas.Translate(-picture.CullRect.Left, -picture.CullRect.Top);
            canvas.DrawPicture(picture);
        });
    }

    private Spot Draw(GlyphKey key)
    {
        using var font = new SKFont(key.Face.Typeface, key.Size, 1, key.IsSlanted ? -0.2f : 0) { Hinting = SKFontHinting.None };
        using var path = font.GetGlyphPath(key.Glyph);
        if (path is null || path.IsEmpty) return default;
        path.Transform(SKMatrix.CreateTranslation(key.Phase / 4f, 0));
        var bounds = path.Bounds;
        bounds.Inflate(key.Outline, key.Outline);
        var left = (int)MathF.Floor(bounds.Left);
        var top = (int)MathF.Floor(bounds.Top);
        var width = (int)MathF.Ceiling(bounds.Right) - left;
        var height = (int)MathF.Ceiling(bounds.Bottom) - top;
        if (width < 1 || height < 1 || Math.Max(width, height) > SheetSize - 2) return default;
        return Draw(width, height, new Vector2(left, top), canvas =>
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            paint.StrokeJoin = SKStrokeJoin.Round;
            paint.StrokeWidth = key.Outline * 2;
            paint.Style = key.Outline > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            canvas.Translate(-left, -top);
            canvas.DrawPath(path, paint);
        });
    }

    private Spot Draw(int width, int height, Vector2 offset, Action<SKCanvas> draw)
    {
        foreach (var sheet in _sheets)
            if (sheet.TryPlace(width, height, out var x, out var y)) return sheet.Draw(x, y, width, height, offset, draw);
        _sheets.Add(new Sheet(SheetSize));
        return Draw(width, height, offset, draw);
    }
}
