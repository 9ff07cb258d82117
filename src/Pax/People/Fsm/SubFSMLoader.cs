using Pax.Engine;

namespace Torvane.FSM;

/// <summary>Creates sub-machines from templates as children of one object, and reuses those that exist there already.</summary>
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

    /// <summary>Whether there is a template for the sub-machine of this name.</summary>
    public bool Exists(string suffix) => _containerInScene.World.Templates.Has(GenerateFullPrefabPath(suffix));

    /// <summary>
    /// Returns the sub-machine of this name, which is created on the first call. Logs an error and returns null if there is no template for it,
    /// or if the template has no state machine.
    /// </summary>
    public AsyncLoadedFsm? Load(string name)
    {
        if (InstancesInScene.TryGetValue(name, out var existing)) return existing;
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

    private string GenerateFullPrefabPath(string suffix)
    {
        var needsSlash = _folderPath != "" && !_folderPath.EndsWith('/');
        return $"{_folderPath}{(needsSlash ? "/" : "")}{_prefix}{suffix}";
    }
}
