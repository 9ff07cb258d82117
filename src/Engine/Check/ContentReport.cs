using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pax.Engine;

/// <summary>
/// Reads what a subject has in the content folder and names what is wrong. Every class that implements it takes part when all
/// content is checked.
/// </summary>
public interface IContentCheck { void Run(ContentReport report); }

/// <summary>
/// Finds files that the game can't read. What it finds is told alone: without such a file, hundreds of things would seem to be missing.
/// </summary>
public interface IReadingCheck : IContentCheck;

/// <summary>Collects what the checks find.</summary>
public sealed class ContentReport(World world)
{
    private static readonly JsonLoadSettings s_strict =
        new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error };
    private readonly Dictionary<string, JToken?> _read = [];
    private readonly Dictionary<string, SortedSet<string>> _placesOfFaults = [];

    /// <summary>With all scenes and templates of the game; the checks may build things in it.</summary>
    public World World => world;

    /// <summary>Each with its place: "texts/ES.json:12: what is wrong". What is wrong at many places is one fault.</summary>
    public IReadOnlyList<string> Faults => [.. _placesOfFaults.Select(fault => Tell(fault.Key, fault.Value)).Order(StringComparer.Ordinal)];

    /// <summary>A file of the content first: there it can be mended.</summary>
    private string Tell(string what, IEnumerable<string> all)
    {
        const int named = 4;
        string[] places = [.. all.OrderBy(place => !Content.Has(place.Split(':')[0]))];
        var others = places[1..Math.Min(named, places.Length)].ToList();
        if (places.Length > named) others.Add($"{places.Length - named} more places");
        return $"{places[0]}: {what}" + (others.Count == 0 ? "" : $" (and {string.Join(", ", others)})");
    }

    public ContentFolder Content => world.Content;

    /// <summary>A JSON file, whose parts know their line. None when it is missing, or broken: a fault by itself.</summary>
    public JToken? Read(string file)
    {
        if (_read.TryGetValue(file, out var known)) return known;
        if (Content.ReadText(file) is not { } text) return null;
        try { return _read[file] = JToken.Parse(text, s_strict); }
        catch (JsonReaderException exception)
        {
            Fault(file, exception.LineNumber, exception.Message.Split(" Path '")[0]);
            return _read[file] = null;
        }
    }

    public void Fault(string file, JToken at, string what) => Fault(file, ((IJsonLineInfo)at).LineNumber, what);
    public void Fault(string file, int line, string what) => Fault($"{file}:{line}", what);
    public void Fault(string place, string what)
    {
        lock (_placesOfFaults)
        {
            if (!_placesOfFaults.TryGetValue(what, out var places)) _placesOfFaults[what] = places = new(StringComparer.Ordinal);
            places.Add(place);
        }
    }

    /// <summary>Never so for content without any pictures, as a test may have.</summary>
    public bool LacksPicture(string name) => World.Pictures.Names.Any() && !World.Pictures.Has(name);

    /// <summary>Does something in a world; what it logs as a warning or an error are faults of that place.</summary>
    public void Try(string place, Action action, World? other = null)
    {
        var log = (other ?? world).Log;
        void Note(LogLevel level, string text)
        {
            if (level != LogLevel.Info) Fault(place, FirstAndCause(text.Split('\n')));
        }
        log.Line += Note;
        try { action(); }
        catch (Exception exception) { Fault(place, FirstAndCause($"{exception}".Split('\n'))); }
        log.Line -= Note;
    }

    /// <summary>What went wrong, and of an exception that others led to the one that was first.</summary>
    private static string FirstAndCause(string[] lines) =>
        lines[0].TrimEnd() + Array.FindLast(lines, line => line.StartsWith(" ---> "))?.TrimEnd();

    /// <summary>Runs all checks that the loaded parts of the program hold.</summary>
    public void RunAll()
    {
        foreach (var file in Content.FilesIn("", "*.json")) Read(file);
        var checks = AppDomain.CurrentDomain.GetAssemblies()
            .Where(assembly => assembly.GetName().Name!.StartsWith("Pax"))
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type is { IsAbstract: false, IsInterface: false } && type.IsAssignableTo(typeof(IContentCheck)))
            .ToLookup(type => type.IsAssignableTo(typeof(IReadingCheck)));
        foreach (var areReading in (bool[])[true, false])
        {
            if (_placesOfFaults.Count > 0) return;
            foreach (var check in checks[areReading]) Run(check);
        }
    }

    private void Run(Type check)
    {
        try { ((IContentCheck)Activator.CreateInstance(check)!).Run(this); }
        catch (Exception exception) { Fault(check.Name, exception.ToString()); }
    }
}
