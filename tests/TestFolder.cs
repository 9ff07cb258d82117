namespace Pax.Tests;

/// <summary>A folder of the test's own, gone with it.</summary>
internal sealed class TestFolder : IDisposable
{
    public string FullName { get; } = Directory.CreateTempSubdirectory("pax-").FullName;

    /// <summary>The file may lie in folders that are not there yet.</summary>
    public void Write(string file, string text)
    {
        var path = Path.Combine(FullName, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>Everything in one of its folders, into another.</summary>
    public void Copy(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(Path.Combine(FullName, from), "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(FullName, to, Path.GetRelativePath(Path.Combine(FullName, from), file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// <summary>What is still being written counts for nothing after a kill, and the copy kept beside a file comes and goes with it.</summary>
    public static void CopyAsKilled(string folder, string copy)
    {
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
        {
            if (Path.GetExtension(file) is ".new" or ".bak") continue;
            var target = Path.Combine(copy, Path.GetRelativePath(folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
    }

    /// <summary>Where a test fails, its game may still be writing. The folder stays then: its own failure would hide the other.</summary>
    public void Dispose()
    {
        try { Directory.Delete(FullName, recursive: true); }
        catch (IOException) { }
    }
}
