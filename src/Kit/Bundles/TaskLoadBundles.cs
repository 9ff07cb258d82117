using System.Collections;
using Pax.Engine;
using Torvane.Kit;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>
/// Fetches the bundles that the static data names for a platform, the most urgent first. <see cref="FromBundleProvider"/> knows what
/// is in them. One that can't be had keeps nobody waiting.
/// </summary>
public sealed class TaskLoadBundles : Task
{
    [Inject] private readonly IKitStaticModel _gameModel = null!;
    [Inject] private readonly BundleRepositories _repositories = null!;
    [Inject] private readonly Http _http = null!;

    /// <summary>How the ids of its bundles end.</summary>
    public string platform { get; set; } = "android";

    /// <summary>What it does just now, for whoever shows the start.</summary>
    public string downloadingText { get; private set; } = "";

    protected override void DoStart() => StartRoutine(LoadAll());

    private IEnumerator LoadAll()
    {
        var bundles = _gameModel.Bundles.Where(id => id.EndsWith(platform, StringComparison.OrdinalIgnoreCase))
            .Select(id => _gameModel.GetBundleModel(id)!).OrderBy(bundle => bundle.priority).ToList();
        foreach (var bundle in bundles) yield return Load(bundle);
        Complete();
    }

    /// <summary>An older edition stays until this one is whole.</summary>
    private IEnumerator Load(BundleModel bundle)
    {
        var isDone = false;
        if (Read(bundle, OnFailed) is not { } config || _repositories.Has(config)) yield break;
        var edition = new BundleRepository(config, _http);
        if (!_repositories.IsRepositoryInitializated(bundle.name)) _repositories.Use(edition); // whoever waits asks for its progress
        edition.InitializeRepositoryTask().Then(() => isDone = true).Run();
        while (!isDone)
        {
            downloadingText = $"Downloading: {bundle.name} : {edition.Received}";
            yield return null;
        }
        if (edition.Initialized) _repositories.Use(edition);

        void OnFailed(object failure)
        {
            isDone = true;
            downloadingText = $"Error {failure}";
            World.Log.Warning($"{bundle.name}: {failure}");
        }
    }

    private RepositoryConfig? Read(BundleModel bundle, Action<object> onFailed)
    {
        try { return new RepositoryConfig(this, bundle.name, bundle.URL, bundle.HASH, version: 0, bundle.CRC, onFailed); }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            onFailed(exception.Message);
            return null;
        }
    }
}
