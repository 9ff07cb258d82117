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

    private IEnumerator Load(BundleModel bundle)
    {
        var isDone = false;
        if (_repositories.IsRepositoryInitializated(bundle.name) || Make(bundle, OnFailed) is not { } repository) yield break;
        repository.InitializeRepositoryTask().Then(() => isDone = true).Run();
        while (!isDone)
        {
            downloadingText = $"Downloading: {bundle.name} : {repository.Received}";
            yield return null;
        }

        void OnFailed(object failure)
        {
            isDone = true;
            downloadingText = $"Error {failure}";
            World.Log.Warning($"{bundle.name}: {failure}");
        }
    }

    /// <summary>In place of one that failed at an earlier start.</summary>
    private BundleRepository? Make(BundleModel bundle, Action<object> onFailed)
    {
        _repositories.UnloadRepository(bundle.name);
        try
        {
            return _repositories.CreateNewBundleRepositoryWithConfig(
                new RepositoryConfig(this, bundle.name, bundle.URL, bundle.HASH, version: 0, bundle.CRC, onFailed));
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            onFailed(exception.Message);
            return null;
        }
    }
}
