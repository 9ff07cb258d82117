using Pax.Engine;

namespace Torvane.Pools;

/// <summary>
/// Shows one of a family of templates below an object: "People/client_07" is the look 07 of its folder and prefix.
/// </summary>
public sealed class PrefabCollectionLoader(string folderPath, string prefix, SceneObject containerInScene) : IDisposable
{
    /// <summary>What is shown now. It may have stood there from the start.</summary>
    public SceneObject? InstanceInScene { get; private set; } =
        containerInScene.Children.FirstOrDefault(child => child.Name.Contains(prefix, StringComparison.Ordinal));

    public static string PathOf(string folderPath, string prefix, string suffix) =>
        Path.Join(folderPath, NameOf(prefix, suffix)).Replace('\\', '/');

    /// <summary>Shows that look in place of the one before, which also goes when there is no such look.</summary>
    public SceneObject? Load(string suffix)
    {
        if (InstanceInScene.Exists() && InstanceInScene.Name == NameOf(prefix, suffix)) return InstanceInScene;
        Unload();
        var world = containerInScene.World;
        var path = PathOf(folderPath, prefix, suffix);
        if (world.Templates.Has(path)) return InstanceInScene = world.Templates.Make(path, containerInScene);
        world.Log.Error($"No prefab found at path {path}");
        return null;
    }

    public void Unload()
    {
        if (InstanceInScene.Exists()) InstanceInScene.Destroy();
        InstanceInScene = null;
    }

    public void Dispose() => Unload();

    private static string NameOf(string prefix, string suffix) => prefix.EndsWith('_') ? prefix + suffix : $"{prefix}_{suffix}";
}
