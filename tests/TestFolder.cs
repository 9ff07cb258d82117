namespace Pax.Tests;

/// <summary>A temporary folder for one test. It is deleted when the test disposes it.</summary>
internal sealed class TestFolder : IDisposable
{
    public string FullName { get; } = Directory.CreateTempSubdirectory("pax-").FullName;

    public void Write(string file, string text)
    {
        var path = Path.Combine(FullName, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>Copies all files of one subfolder to another.</summary>
    public void Copy(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(Path.Combine(FullName, from), "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(FullName, to, Path.GetRelativePath(Path.Combine(FullName, from), file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// <summary>
    /// Copies a folder as if the program had been killed now: without half-written files (.new), and without previous versions (.bak), which may
    /// be replaced at any moment.
    /// </summary>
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

    public void Dispose()
    {
        try { Directory.Delete(FullName, recursive: true); }
        catch (IOException)
        {
            // After a failed test the game may still write here. An exception now would hide the test's own failure.
        }
    }
}
