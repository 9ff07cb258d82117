using System.Collections.Concurrent;
using System.Text;

namespace Pax.Engine;

/// <summary>
/// The world's own folder. A file is replaced only once the new one is whole, and the last one, or a copy of the first, is kept
/// beside it. Writing happens in order on a worker; reading waits for it.
/// </summary>
public sealed class Files : IDisposable
{
    private readonly string? _folder;
    private readonly Log _log;
    private readonly ConcurrentDictionary<string, byte[]> _withoutFolder = new();
    private Task _writing = Task.CompletedTask;

    /// <summary>Of what comes before saves, all that the disk has refused so far. Only the worker looks at it.</summary>
    private readonly Dictionary<string, Func<byte[]>> _refused = [];

    internal Files(string? folder, Log log)
    {
        _folder = folder;
        _log = log;
    }

    /// <summary>Where a program keeps what belongs to whoever uses it. The folder may not be there yet.</summary>
    public static string UserFolder(string program)
    {
        // .NET passes over a folder that is meant from where the user stands.
        var named = OperatingSystem.IsLinux() ? Environment.GetEnvironmentVariable("XDG_DATA_HOME") : null;
        if (string.IsNullOrEmpty(named))
            named = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return Path.GetFullPath(Path.Combine(named, program));
    }

    /// <summary>
    /// Writes in the background, and tells whether that went well. What the bytes are may take time, so it is asked for there.
    /// </summary>
    public Task<bool> Write(string path, Func<byte[]> content)
    {
        var full = Full(path);
        return Queue(() => WriteNow(full, content));
    }

    public Task<bool> Write(string path, byte[] content) => Write(path, () => content);

    /// <summary>
    /// What saves rely on, as the price of what they hold. If the disk refuses it, the next <see cref="WriteSave"/> tries again.
    /// </summary>
    public Task<bool> WriteBeforeSaves(string path, Func<byte[]> content)
    {
        var full = Full(path);
        return Queue(() =>
        {
            var isWritten = WriteNow(full, content);
            if (isWritten) _refused.Remove(full);
            else _refused[full] = content;
            return isWritten;
        });
    }

    /// <summary>Fails as long as the disk refuses anything that comes before it.</summary>
    public Task<bool> WriteSave(string path, Func<byte[]> content)
    {
        var full = Full(path);
        return Queue(() => WriteNow(full, () =>
        {
            var bytes = content(); // first: whoever gives them relies on being asked
            foreach (var (file, earlier) in _refused)
            {
                Put(file, earlier());
                _refused.Remove(file);
            }
            return bytes;
        }));
    }

    private Task<bool> Queue(Func<bool> write)
    {
        var writing = _writing.ContinueWith(_ => write(), TaskScheduler.Default);
        _writing = writing;
        return writing;
    }

    /// <summary>Nothing has been written after it, nor waits for that.</summary>
    public bool IsLast(Task writing) => writing == _writing;

    public byte[]? Read(string path)
    {
        if (!Exists(path)) return null;
        var full = Full(path);
        if (_folder is null) return _withoutFolder[full];
        byte[] content = [];
        Patiently(() => content = File.ReadAllBytes(full));
        return content;
    }

    /// <summary>What a JSON file holds; see <see cref="ReadWhole{T}"/>.</summary>
    public T? ReadJson<T>(string path, Func<string, T?> parse) where T : class =>
        ReadWhole(path, bytes => parse(Encoding.UTF8.GetString(bytes)), out _);

    /// <summary>
    /// What a file holds. A damaged one is set aside, and the one kept beside it serves; none when there is neither.
    /// </summary>
    public T? ReadWhole<T>(string path, Func<byte[], T?> parse, out bool isDamaged) where T : class
    {
        if (TryRead(path, parse, out isDamaged) is { } whole) return whole;
        var kept = TryRead($"{path}.bak", parse, out var isKeptDamaged);
        isDamaged |= isKeptDamaged;
        if (kept is not null) _log.Warning($"The copy kept beside {path} serves in its place");
        return kept;
    }

    private T? TryRead<T>(string path, Func<byte[], T?> parse, out bool isDamaged) where T : class
    {
        isDamaged = false;
        if (!Exists(path)) return null;
        var reason = "there is nothing in it";
        try
        {
            if (parse(Read(path)!) is { } whole) return whole;
        }
        catch (Exception exception) { reason = exception.Message; }
        _log.Warning($"{path} is damaged and set aside: {reason}");
        SetAside(path);
        isDamaged = true;
        return null;
    }

    public bool Exists(string path)
    {
        Wait();
        var full = Full(path);
        return _folder is null ? _withoutFolder.ContainsKey(full) : File.Exists(full);
    }

    /// <summary>What lies right in a folder, in the same order on every machine.</summary>
    public IReadOnlyList<string> NamesIn(string path)
    {
        _writing.Wait();
        var full = Full(path);
        var files = _folder is null ? _withoutFolder.Keys.Where(file => Path.GetDirectoryName(file) == full)
            : Directory.Exists(full) ? Directory.EnumerateFiles(full) : [];
        return [.. files.Select(file => Path.GetFileName(file)).Order(StringComparer.Ordinal)];
    }

    public void Delete(string path)
    {
        Wait();
        var full = Full(path);
        if (_folder is null) _withoutFolder.TryRemove(full, out _);
        else File.Delete(full);
    }

    /// <summary>Puts a file that can't be used out of the way instead of losing it.</summary>
    public void SetAside(string path)
    {
        if (!Exists(path)) return;
        var aside = $"{path}.broken";
        for (var i = 2; Exists(aside); i++) aside = $"{path}.broken{i}";
        var from = Full(path);
        var to = Full(aside);
        if (_folder is not null) Patiently(() => File.Move(from, to));
        else if (_withoutFolder.TryRemove(from, out var content)) _withoutFolder[to] = content;
    }

    public void Dispose() => Wait();

    /// <summary>All is on the disk then, or has failed.</summary>
    public void Wait() => _writing.Wait();

    private bool WriteNow(string full, Func<byte[]> content)
    {
        try
        {
            Put(full, content());
            return true;
        }
        catch (Exception exception)
        {
            _log.Error(exception, $"Writing {full}");
            return false;
        }
    }

    private void Put(string full, byte[] bytes)
    {
        if (_folder is null) _withoutFolder[full] = bytes;
        else Replace(full, bytes);
    }

    private static void Replace(string full, byte[] bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        WriteWhole(full + ".new", bytes);
        var isFirst = false;
        Patiently(() =>
        {
            isFirst = !File.Exists(full);
            if (isFirst) File.Move(full + ".new", full);
            else File.Replace(full + ".new", full, full + ".bak");
        });
        // The copy may be all that there was, so it changes only once the file itself is there.
        if (isFirst) Patiently(() => File.Copy(full, full + ".bak", overwrite: true));
    }

    /// <summary>Windows refuses what a virus scanner or a backup has open. That is soon over.</summary>
    private static void Patiently(Action change)
    {
        const int Tries = 20, Pause = 50;
        for (var left = OperatingSystem.IsWindows() ? Tries : 0; ; left--)
        {
            try
            {
                change();
                return;
            }
            catch (Exception exception) when (left > 0 && exception is IOException or UnauthorizedAccessException) { Thread.Sleep(Pause); }
        }
    }

    /// <summary>On a full disk, half a file would take the last free room.</summary>
    private static void WriteWhole(string path, byte[] bytes)
    {
        try
        {
            using var file = File.Create(path);
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        catch
        {
            File.Delete(path);
            throw;
        }
    }

    private string Full(string path) => Within(_folder, path) ?? throw new ArgumentException($"{path} leaves the data folder");

    /// <summary>The whole path of something below a folder; none when it leads out of it, or nowhere.</summary>
    internal static string? Within(string? folder, string path)
    {
        if (path.Contains('\0')) return null;
        var root = Path.GetFullPath($"{folder}/");
        var full = Path.GetFullPath(Path.Combine(root, path));
        return full.StartsWith(root, StringComparison.Ordinal) ? full : null;
    }
}
