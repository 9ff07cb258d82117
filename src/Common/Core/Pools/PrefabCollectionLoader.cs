using Pax.Engine;

namespace Torvane.Pools;

/// <summary>
/// Shows one of several variants of a thing as a child of the container. Each variant is a template named by folder, prefix and suffix:
/// "People/client_07" is the variant "07" of the prefix "client".
/// </summary>
public sealed class PrefabCollectionLoader(string folderPath, string prefix, SceneObject containerInScene) : IDisposable
{
    /// <summary>The variant that is shown now, or null. At first a child of the container whose name contains the prefix, if any.</summary>
    public SceneObject? InstanceInScene { get; private set; } =
        containerInScene.Children.FirstOrDefault(child => child.Name.Contains(prefix, StringComparison.Ordinal));

    public static string PathOf(string folderPath, string prefix, string suffix) =>
        Path.Join(folderPath, NameOf(prefix, suffix)).Replace('\\', '/');

    /// <summary>
    /// Shows the variant with this suffix in place of the previous one. If it doesn't exist, logs an error, shows nothing and returns null.
    /// </summary>
    public SceneObject? Load(string suffix)
    {
        if (InstanceInScene.Exists() && InstanceInScene.Name == NameOf(prefix, suffix)) return InstanceInScene;
        Unload();
        var world = containerInScene.World;
        var path = PathOf(folderPath, prefix, suffix);
        if (!world.Templates.Has(path))
        {
            world.Log.Error($"No prefab found at path {path}");
            return null;
        }
        InstanceInScene = world.Templates.Make(path, containerInScene);
        return InstanceInScene;
    }

    public void Unload()
    {
        if (InstanceInScene.Exists()) InstanceInScene.Destroy();
        InstanceInScene = null;
    }

    public void Dispose() => Unload();

    private static string NameOf(string prefix, string suffix) => prefix.EndsWith('_') ? prefix + suffix : $"{prefix}_{suffix}";
}
