namespace Pax.Engine;

/// <summary>
/// What designers made: the files of the content folder, by their path in it, as "texts/EN.json". Some paths come from scripts,
/// saves and servers, so none leads out of the folder.
/// </summary>
public sealed class ContentFolder(string folder)
{
    public bool Has(string path) => Find(path) is not null;

    /// <summary>None when there is no such file.</summary>
    public string? ReadText(string path) => Find(path) is { } file ? File.ReadAllText(file) : null;

    /// <summary>All files below a folder, in the same order on every machine.</summary>
    public IEnumerable<string> FilesIn(string path, string pattern)
    {
        var full = FullPath(path);
        return Directory.Exists(full)
            ? Directory.EnumerateFiles(full, pattern, SearchOption.AllDirectories)
                .Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/')).Order(StringComparer.Ordinal)
            : [];
    }

    /// <summary>For whoever has to open the file by himself.</summary>
    public string FullPath(string path) => Path.Combine(folder, path);

    private string? Find(string path) => Files.Within(folder, path) is { } full && File.Exists(full) ? full : null;
}
