using Pax.Engine;

namespace Torvane.FSM;

/// <summary>Makes each machine once, below the container, and knows those that stand there already.</summary>
public sealed class SubFSMLoader
{
    private readonly string _folderPath;
    private readonly string _prefix;
    private readonly SceneObject _containerInScene;

    public SubFSMLoader(string folderPath, string prefix, SceneObject containerInScene)
    {
        _folderPath = folderPath;
        _prefix = prefix;
        _containerInScene = containerInScene;
        foreach (var child in containerInScene.Children)
            if (child.Name.Contains(prefix) && child.Get<AsyncLoadedFsm>() is { } machine)
                InstancesInScene.TryAdd(prefix == "" ? child.Name : child.Name.Replace(prefix, ""), machine);
    }

    public Dictionary<string, AsyncLoadedFsm> InstancesInScene { get; } = [];

    public bool Exists(string suffix) => _containerInScene.World.Templates.Has(GenerateFullPrefabPath(suffix));

    /// <summary>None, and a logged error, when there is no such template or it holds no machine.</summary>
    public AsyncLoadedFsm? Load(string name)
    {
        if (InstancesInScene.TryGetValue(name, out var known)) return known;
        var path = GenerateFullPrefabPath(name);
        if (_containerInScene.World.Templates.Make(path, _containerInScene) is not { } copy) return null;
        if (copy.Get<AsyncLoadedFsm>() is not { } machine)
        {
            _containerInScene.World.Log.Error($"The template {path} has no state machine");
            copy.Destroy();
            return null;
        }
        machine.Initialize();
        return InstancesInScene[name] = machine;
    }

    private string GenerateFullPrefabPath(string suffix) =>
        _folderPath == "" || _folderPath.EndsWith('/') ? $"{_folderPath}{_prefix}{suffix}" : $"{_folderPath}/{_prefix}{suffix}";
}
