namespace Pax.Engine;

/// <summary>
/// Scenes are built by code, a part at a time, so that a load can spread over frames. Each open scene is an object that
/// holds all of its others.
/// </summary>
public sealed class Scenes(World world) : IDisposable
{
    private readonly Dictionary<string, Func<SceneObject, IEnumerable<float>>> _builders = [];
    private readonly List<SceneObject> _open = [];

    /// <summary>A loading that goes on over frames.</summary>
    public sealed class Loading
    {
        public float Progress { get; internal set; }
        public bool IsDone { get; internal set; }

        /// <summary>It ended without a scene; the log says why.</summary>
        public bool HasFailed { get; internal set; }
    }

    public IReadOnlyList<SceneObject> Open => _open;

    /// <summary>The scene the program is in: the first one opened, then the one opened alone or made active last.</summary>
    public string Active { get; set; } = "";

    public void Add(string name, Action<SceneObject> build) => Add(name, scene => BuildAtOnce(scene, build));

    /// <summary>The builder yields how far it is, from 0 to 1; a load over frames rests a frame at each.</summary>
    public void Add(string name, Func<SceneObject, IEnumerable<float>> build) => _builders[name] = build;

    public bool IsOpen(string name) => Find(name) is not null;
    public SceneObject? Find(string name) => _open.Find(scene => scene.Name == name);
    internal int IndexOf(SceneObject scene) => _open.IndexOf(scene);
    internal void Forget(SceneObject scene) => _open.Remove(scene);

    /// <summary>Opens a scene now; alone closes all others first.</summary>
    public SceneObject? Load(string name, bool alone = false)
    {
        if (Begin(name, alone) is not { } scene) return null;
        try
        {
            foreach (var _ in _builders[name](scene)) { }
            Finish(scene, alone);
            return scene;
        }
        finally { CloseUnfinished(scene); }
    }

    /// <summary>Adds a scene and opens it now.</summary>
    public SceneObject Load(string name, Action<SceneObject> build)
    {
        Add(name, build);
        return Load(name)!;
    }

    public Loading LoadOverFrames(string name, bool alone = false)
    {
        var loading = new Loading();
        world.Routines.Start(LoadStepwise(name, alone, loading));
        return loading;
    }

    public void Close(string name) => Find(name)?.Destroy();

    /// <summary>The first active object of that name, or at the path "A/B/C"; searched anew each time.</summary>
    public SceneObject? FindObject(string nameOrPath)
    {
        var names = nameOrPath.Split('/');
        return FirstActive(thing =>
        {
            var at = thing;
            for (var i = names.Length - 1; i >= 0; i--, at = at.Parent)
                if (at?.Name != names[i]) return false;
            return true;
        });
    }

    public SceneObject? FindTagged(string tag) => FirstActive(thing => thing.Tag == tag);

    /// <summary>All active components of a type in the open scenes.</summary>
    public List<T> FindAll<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in _open) scene.Collect(found, inactive);
        return found;
    }

    public void Dispose()
    {
        while (_open.Count > 0) _open[^1].Destroy();
    }

    private static IEnumerable<float> BuildAtOnce(SceneObject scene, Action<SceneObject> build)
    {
        build(scene);
        yield return 1;
    }

    private System.Collections.IEnumerator LoadStepwise(string name, bool alone, Loading loading)
    {
        var scene = Begin(name, alone);
        try
        {
            if (scene is null) yield break;
            foreach (var progress in _builders[name](scene))
            {
                loading.Progress = Math.Clamp(progress, 0, 1);
                yield return null;
                if (scene.IsDestroyed) yield break;
            }
            Finish(scene, alone);
        }
        finally
        {
            CloseUnfinished(scene);
            loading.Progress = 1;
            loading.IsDone = true;
            loading.HasFailed = scene?.IsDestroyed != false;
        }
    }

    private SceneObject? Begin(string name, bool alone)
    {
        if (!_builders.ContainsKey(name))
        {
            world.Log.Error($"There is no scene {name}");
            return null;
        }
        if (alone) Dispose();
        var scene = new SceneObject(world, name, null) { ActiveSelf = false };
        _open.Add(scene);
        return scene;
    }

    private void Finish(SceneObject scene, bool alone)
    {
        scene.ActiveSelf = true;
        if (alone || Active == "") Active = scene.Name;
    }

    /// <summary>A builder that failed leaves no half scene, or the next load would take it for an open one.</summary>
    private void CloseUnfinished(SceneObject? scene)
    {
        if (scene is { ActiveSelf: false }) scene.Destroy();
    }

    private SceneObject? FirstActive(Func<SceneObject, bool> fits)
    {
        foreach (var scene in _open)
            if (scene.FirstActive(fits) is { } found) return found;
        return null;
    }
}
