using Newtonsoft.Json;
using SkiaSharp;
using Svg.Skia;

namespace Pax.Engine;

/// <summary>
/// The drawings below `content/pictures`: each SVG by its file name, or by its path without the ending. `names.json` beside
/// them adds names for what is made of others: "hair #6A4230>#3B2F3F" is one in another colour, "head + hair" lays the second
/// over the first.
/// </summary>
internal sealed class PictureFiles(ContentFolder content, Log log)
{
    private static readonly SKPicture s_standIn = DrawStandIn();
    private readonly Dictionary<string, SKPicture> _read = [];
    private readonly Dictionary<string, string> _added = [];
    private readonly Lazy<(Dictionary<string, string> Files, Dictionary<string, string> Recipes)> _known =
        new(() => (FindFiles(content), ReadRecipes(content, log)));

    public IEnumerable<string> Names => _known.Value.Files.Keys.Concat(_known.Value.Recipes.Keys).Union(_added.Keys);
    public bool Has(string name) =>
        _known.Value.Files.ContainsKey(name) || _known.Value.Recipes.ContainsKey(name) || _added.ContainsKey(name);

    /// <summary>In place of one of that name, if there is one.</summary>
    public void Add(string name, string svg)
    {
        _added[name] = svg;
        _read.Clear(); // others may be made of it
    }

    public void Remove(string name)
    {
        _added.Remove(name);
        _read.Clear();
    }

    /// <summary>Always gives a picture: for one that is missing or broken, something nobody can overlook.</summary>
    public SKPicture Read(string name)
    {
        if (_read.TryGetValue(name, out var known)) return known;
        // It may be asked for again while it is made, by a recipe that goes in circles.
        _read[name] = s_standIn;
        var isMadeOfOthers = _known.Value.Recipes.TryGetValue(name, out var recipe) && !_added.ContainsKey(name);
        return _read[name] = isMadeOfOthers ? Lay(recipe!.Split(" + ")) : ReadFile(name, []);
    }

    private SKPicture Lay(string[] parts)
    {
        var layers = Array.ConvertAll(parts,
            part => part.Split(' ') is [var name, .. { Length: > 0 } colors] ? ReadFile(name, colors) : Read(part));
        if (layers.Length == 1) return layers[0];
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(layers[0].CullRect);
        foreach (var layer in layers) canvas.DrawPicture(layer);
        return recorder.EndRecording();
    }

    private SKPicture ReadFile(string name, string[] colors)
    {
        var file = name;
        if (!_added.TryGetValue(name, out var text) && !_known.Value.Files.TryGetValue(name, out file))
        {
            log.Error(Pictures.Missing(name));
            return s_standIn;
        }
        try
        {
            text ??= content.ReadText(file)!;
            foreach (var change in colors) text = text.Replace(change[..7], change[8..]);
            if (new SKSvg().FromSvg(text) is { CullRect.IsEmpty: false } picture) return picture;
            log.Error($"{file} must be an SVG with a size above 0");
        }
        catch (Exception exception) { log.Error($"{file} can't be read: {exception.Message}"); }
        return s_standIn;
    }

    private static SKPicture DrawStandIn()
    {
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(new SKRect(0, 0, 64, 64));
        canvas.DrawRect(0, 0, 64, 64, new SKPaint { Color = new SKColor(0xFFFF3DBB) });
        canvas.DrawLine(8, 8, 56, 56, new SKPaint { Color = SKColors.White, StrokeWidth = 8 });
        canvas.DrawLine(8, 56, 56, 8, new SKPaint { Color = SKColors.White, StrokeWidth = 8 });
        return recorder.EndRecording();
    }

    /// <summary>By the bare name, and by the path within the folder.</summary>
    private static Dictionary<string, string> FindFiles(ContentFolder content)
    {
        const string folder = "pictures";
        var files = new Dictionary<string, string>();
        foreach (var file in content.FilesIn(folder, "*.svg"))
        {
            files.TryAdd(Path.GetFileNameWithoutExtension(file), file);
            files[Path.ChangeExtension(file, null)[(folder.Length + 1)..]] = file;
        }
        return files;
    }

    private static Dictionary<string, string> ReadRecipes(ContentFolder content, Log log)
    {
        const string names = "pictures/names.json";
        try { return JsonConvert.DeserializeObject<Dictionary<string, string>>(content.ReadText(names) ?? "") ?? []; }
        catch (JsonException exception)
        {
            log.Error($"{names} can't be read: {exception.Message}");
            return [];
        }
    }
}
