using System.Globalization;
using Newtonsoft.Json;

namespace Pax.Engine;

/// <summary>The words of the player's language.</summary>
public interface ITexts
{
    /// <summary>The code of that language, as "EN".</summary>
    string Language { get; }

    string Get(string key, string sheet);
}

/// <summary>
/// What the player reads, by key and sheet, in the language of his choice. Each language is a file `texts/EN.json` of the
/// content folder: sheets with their keys.
/// </summary>
public sealed class Texts : ITexts
{
    public const string DefaultSheet = "UI";
    private const string StoredKey = "Language";
    private readonly World _world;
    private readonly HashSet<string> _missing = [];
    private Dictionary<string, Dictionary<string, string>> _sheets = [];

    internal Texts(World world)
    {
        _world = world;
        Languages = [.. world.Content.FilesIn("texts", "*.json").Select(file => Path.GetFileNameWithoutExtension(file))];
        foreach (var wanted in new[] { world.Options.ForcedLanguage, StoredLanguage, world.Options.Language, "EN" })
            if (Switch(wanted, store: false)) break;
    }

    /// <summary>The codes of all languages that the content has.</summary>
    public IReadOnlyList<string> Languages { get; }

    /// <summary>The code of the one in use, as "EN".</summary>
    public string Language { get; private set; } = "";

    /// <summary>
    /// How it writes numbers. Each frame has it as its current culture, so plain `string.Format` is enough. A switch changes it in
    /// place: an await goes on with the culture in which it began.
    /// </summary>
    public CultureInfo Culture { get; } = (CultureInfo)CultureInfo.InvariantCulture.Clone();

    /// <summary>The language chosen last, also in an earlier run; empty when there was none.</summary>
    public string StoredLanguage => _world.Preferences.GetText(StoredKey);

    /// <summary>After a switch; every label on screen listens.</summary>
    public event Action? Switched;

    public bool Has(string key, string sheet = DefaultSheet) => Find(key, sheet) is not null;

    /// <summary>A key without a text gives itself, and is logged once.</summary>
    public string Get(string key, string sheet = DefaultSheet)
    {
        if (Find(key, sheet) is { } text) return text;
        if (_missing.Add($"{sheet}/{key}")) _world.Log.Warning(Missing(key, sheet, FileOf(Language)));
        return key;
    }

    /// <summary>Whoever notices it says it alike, so that the report of all content has it once.</summary>
    public static string Missing(string key, string sheet, string file) => $"{key} of sheet {sheet} is missing in {file}";

    private static string FileOf(string language) => $"texts/{language}.json";
    private string? Find(string key, string sheet) => _sheets.GetValueOrDefault(sheet)?.GetValueOrDefault(key);

    /// <summary>False, and nothing changes, for a language that the content does not have or that can't be read.</summary>
    public bool Switch(string language) => Switch(language, store: true);

    private bool Switch(string language, bool store)
    {
        if (!Languages.Contains(language) || Read(language) is not { } sheets) return false;
        Language = language;
        _sheets = sheets;
        Culture.NumberFormat = Cultures.Of(language.Split('_')[0].ToLowerInvariant()).NumberFormat;
        CultureInfo.CurrentCulture = Culture;
        _missing.Clear();
        if (store) _world.Preferences.Set(StoredKey, language);
        _world.Log.Tell(Switched, static listener => listener(), "Whoever shows texts");
        return true;
    }

    private Dictionary<string, Dictionary<string, string>>? Read(string language)
    {
        var file = FileOf(language);
        try
        {
            var text = _world.Content.ReadText(file) ?? "";
            return JsonConvert.DeserializeObject<Dictionary<string, Dictionary<string, string>>>(text);
        }
        catch (Exception exception) when (exception is IOException or JsonException)
        {
            _world.Log.Error($"{file}: {exception.Message}");
            return null;
        }
    }
}
