using Pax.Engine;

namespace Torvane.Pools;

/// <summary>Shows one of a family of templates below an object: "People/client_07" is the look 07 of its folder and prefix.</summary>
public sealed class PrefabCollectionLoader(string folder, string prefix, SceneObject container)
{
    private string _suffix = "";

    public SceneObject? Instance { get; private set; }

    public static string PathOf(string folder, string prefix, string suffix) => $"{folder}/{prefix}_{suffix}";

    /// <summary>In place of the one before. One that isn't there leaves that, for nothing to see would be worse.</summary>
    public SceneObject? Load(string suffix)
    {
        if (Instance.Exists() && suffix == _suffix) return Instance;
        if (container.World.Templates.Make(PathOf(folder, prefix, suffix), container) is not { } made) return Instance;
        Instance?.Destroy();
        _suffix = suffix;
        return Instance = made;
    }

    public void Unload()
    {
        Instance?.Destroy();
        Instance = null;
    }
}
