using System.Collections;
using System.Text;
using Newtonsoft.Json;
using Pax.Engine;
using Torvane.Kernel.Tasking;

namespace Torvane.Online;

/// <param name="monoB">Runs the download; it ends with it.</param>
/// <param name="hash">Of this edition: what was downloaded under it is kept, and not fetched again.</param>
/// <param name="crc">The CRC-32 of the whole bundle.</param>
public sealed record RepositoryConfig(
    Component monoB, string bundleName, string url, UInt128 hash, uint version, uint crc, Action<object>? taskOnError = null);

/// <summary>
/// A bundle of texts that is fetched from a plain address: drawings and tables by their names, as one JSON object. Nothing in it
/// is ever run.
/// </summary>
public sealed class BundleRepository(RepositoryConfig config, Http http)
{
    private Dictionary<string, string> _assets = [];
    private Http.Transfer? _transfer;

    public string Name => config.bundleName;
    public uint Version => config.version;
    public UInt128 Hash => config.hash;

    /// <summary>Only once it is here and whole, and not after a later download has failed.</summary>
    public bool Initialized { get; private set; }

    /// <summary>Of the download under way, from 0 to 1, and in bytes; 0 without one.</summary>
    public float Progress => _transfer?.Progress ?? 0;
    public long Received => _transfer?.Received ?? 0;

    public IReadOnlyCollection<string> GetAssetNames => _assets.Keys;
    public IReadOnlyCollection<string> GetResources => _assets.Values;

    private Files Files => config.monoB.World.Files;
    private string KeptFile => $"Bundles/{config.hash:x32}.json";

    /// <summary>It may be tried again after a failure.</summary>
    public Promise InitializeRepositoryTask() => new CoroutineMicroTask(config.monoB, DownloadBundle, config.taskOnError);

    public string? GetResourceByName(string name) => _assets.GetValueOrDefault(name);
    public void FreeResources() => _assets = [];

    private IEnumerator DownloadBundle(Action<object> onError)
    {
        if (Files.ReadJson(KeptFile, Parse) is { } kept)
        {
            Use(kept);
            yield break;
        }
        using var transfer = _transfer = http.Download(config.url);
        while (!transfer.IsDone) yield return null;
        _transfer = null;
        var status = transfer.Answer.Status;
        var text = transfer.Answer.Text;
        if (status == 200 && Parse(text) is { } assets)
        {
            _ = Files.Write(KeptFile, Encoding.UTF8.GetBytes(text));
            Use(assets);
        }
        else
        {
            Initialized = false;
            var error = status == 200 ? "it is damaged" : status == 0 ? text : $"status {status}";
            onError(new IOException($"WWW download had an error:{error} (url:{config.url})"));
        }
    }

    private void Use(Dictionary<string, string> assets)
    {
        _assets = assets;
        Initialized = true;
    }

    /// <summary>None when it is not the bundle that was announced. Upper and lower case are alike in its names.</summary>
    private Dictionary<string, string>? Parse(string text)
    {
        if (Crc32(Encoding.UTF8.GetBytes(text)) != config.crc) return null;
        var assets = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        try { JsonConvert.PopulateObject(text, assets); }
        catch (JsonException) { return null; }
        return assets;
    }

    private static uint Crc32(byte[] bytes)
    {
        const uint polynomial = 0xEDB88320;
        var rest = uint.MaxValue;
        foreach (var next in bytes)
        {
            rest ^= next;
            for (var bit = 0; bit < 8; bit++) rest = (rest & 1) == 0 ? rest >> 1 : rest >> 1 ^ polynomial;
        }
        return ~rest;
    }
}

/// <summary>All bundles by name.</summary>
public sealed class BundleRepositories(Http http)
{
    private readonly Dictionary<string, BundleRepository> _repositories = [];

    /// <summary>None when there is one of that name. Whoever made it starts its download.</summary>
    public BundleRepository? CreateNewBundleRepositoryWithConfig(RepositoryConfig config)
    {
        var repository = new BundleRepository(config, http);
        return _repositories.TryAdd(config.bundleName, repository) ? repository : null;
    }

    /// <summary>Whole, and in this edition.</summary>
    public bool Has(RepositoryConfig config) =>
        _repositories.GetValueOrDefault(config.bundleName) is { Initialized: true } known && known.Hash == config.hash;

    /// <summary>In place of any other edition.</summary>
    public void Use(BundleRepository repository) => _repositories[repository.Name] = repository;

    public bool IsRepositoryInitializated(string bundleName) => _repositories.GetValueOrDefault(bundleName)?.Initialized == true;
    public string? GetResourceFromBundle(string bundleName, string resourceName) =>
        _repositories.GetValueOrDefault(bundleName)?.GetResourceByName(resourceName);

    /// <summary>From the first bundle that has it.</summary>
    public string? FindResource(string name) =>
        _repositories.Values.Select(repository => repository.GetResourceByName(name)).FirstOrDefault(found => found is not null);

    public IReadOnlyCollection<string>? GetResourcesFromBundle(string bundleName) => _repositories.GetValueOrDefault(bundleName)?.GetResources;
    public float GetBundleProgress(string bundleName) => _repositories.GetValueOrDefault(bundleName)?.Progress ?? 0;
    public bool UnloadRepository(string bundleName) => _repositories.Remove(bundleName);
    public void FreeBundleResourcesByName(string bundleName) => _repositories.GetValueOrDefault(bundleName)?.FreeResources();

    public void FreeBundlesResources()
    {
        foreach (var repository in _repositories.Values) repository.FreeResources();
    }
}
