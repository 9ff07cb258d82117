using System.Numerics;
using SkiaSharp;
using Svg.Skia;

namespace Pax.Engine;

/// <summary>
/// All pictures by name: the SVG files below `content/pictures`, by file name or by path without the ending. What is shown
/// is drawn once at its size in pixels and kept on a sheet, glyphs too.
/// </summary>
public sealed class Pictures(World world)
{
    private const int SheetSize = 2048;
    private const int MostSheets = 3;
    private readonly Dictionary<string, SKPicture> _read = [];
    private readonly Dictionary<(string Name, int Width, int Height), Spot> _pictures = [];
    private readonly Dictionary<GlyphKey, Spot> _glyphs = [];
    private readonly List<Sheet> _sheets = [];
    private Dictionary<string, string>? _files;

    /// <summary>A white glyph, a quarter of a pixel per phase to the right; with an outline, that outline and what it holds.</summary>
    internal readonly record struct GlyphKey(Face Face, ushort Glyph, bool IsSlanted, float Size, int Phase, float Outline);

    private Dictionary<string, string> Files => _files ??= FindFiles();

    public IEnumerable<string> Names => Files.Keys;
    public bool Has(string name) => Files.ContainsKey(name);

    /// <summary>The size it was drawn for, in units.</summary>
    public Vector2 SizeOf(string name)
    {
        var frame = Read(name).CullRect;
        return new Vector2(frame.Width, frame.Height);
    }

    /// <summary>A picture that many pixels wide and high.</summary>
    internal Spot Get(string name, int width, int height)
    {
        width = Math.Clamp(width, 1, SheetSize - 2);
        height = Math.Clamp(height, 1, SheetSize - 2);
        return _pictures.TryGetValue((name, width, height), out var known) ? known : _pictures[(name, width, height)] = Draw(name, width, height);
    }

    internal Spot Get(in GlyphKey key) => _glyphs.TryGetValue(key, out var known) ? known : _glyphs[key] = Draw(key);

    /// <summary>When the sheets are full of old sizes, starts anew; whoever drew with them must draw again.</summary>
    internal bool TryClean()
    {
        if (_sheets.Count <= MostSheets) return false;
        _pictures.Clear();
        _glyphs.Clear();
        _sheets.RemoveRange(MostSheets, _sheets.Count - MostSheets);
        foreach (var sheet in _sheets) sheet.Clear();
        return true;
    }

    private Spot Draw(string name, int width, int height)
    {
        var picture = Read(name);
        return Draw(width, height, Vector2.Zero, canvas =>
        {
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
        var (left, top) = ((int)MathF.Floor(bounds.Left), (int)MathF.Floor(bounds.Top));
        return Draw((int)MathF.Ceiling(bounds.Right) - left, (int)MathF.Ceiling(bounds.Bottom) - top, new Vector2(left, top), canvas =>
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true, StrokeJoin = SKStrokeJoin.Round, StrokeWidth = key.Outline * 2 };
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

    private SKPicture Read(string name)
    {
        if (_read.TryGetValue(name, out var known)) return known;
        return _read[name] = (Files.TryGetValue(name, out var file) ? Load(file) : Missing(name)) ?? StandIn();
    }

    private SKPicture? Missing(string name)
    {
        world.Log.Error($"There is no picture {name}");
        return null;
    }

    private SKPicture? Load(string file)
    {
        try
        {
            if (new SKSvg().Load(file) is { CullRect.IsEmpty: false } picture) return picture;
            world.Log.Error($"{file} holds no picture");
        }
        catch (Exception exception) { world.Log.Error($"{file} can't be read: {exception.Message}"); }
        return null;
    }

    /// <summary>Nobody can overlook it.</summary>
    private static SKPicture StandIn()
    {
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(new SKRect(0, 0, 64, 64));
        canvas.DrawRect(0, 0, 64, 64, new SKPaint { Color = new SKColor(0xFFFF3DBB) });
        canvas.DrawLine(8, 8, 56, 56, new SKPaint { Color = SKColors.White, StrokeWidth = 8 });
        canvas.DrawLine(8, 56, 56, 8, new SKPaint { Color = SKColors.White, StrokeWidth = 8 });
        return recorder.EndRecording();
    }

    private Dictionary<string, string> FindFiles()
    {
        var files = new Dictionary<string, string>();
        var folder = Path.Combine(world.Options.ContentFolder, "pictures");
        if (!Directory.Exists(folder)) return files;
        foreach (var file in Directory.EnumerateFiles(folder, "*.svg", SearchOption.AllDirectories))
        {
            files.TryAdd(Path.GetFileNameWithoutExtension(file), file);
            files[Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/')] = file;
        }
        return files;
    }
}
