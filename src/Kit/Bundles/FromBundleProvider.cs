using Autofac;
using Pax.Engine;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>
/// Provides pictures from downloaded bundles, or from the game's own files if no bundle contains them. While a picture from a bundle is in use, the
/// world's pictures contain it under its name in lower case, since bundles ignore case.
/// </summary>
public sealed class FromBundleProvider(World world, BundleRepositories repositories, AssetManager gameFiles) : IAssetProvider
{
    private readonly Dictionary<string, int> _useCounts = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Loads a picture, and returns the name under which it can be drawn. Null if there is no such picture. A caller who no longer needs the picture
    /// has to call <see cref="UnloadResource"/>.
    /// </summary>
    public string? ProvideResourceByName(string name)
    {
        var pictureName = name.ToLowerInvariant();
        if (!_useCounts.TryGetValue(name, out var useCount))
        {
            if (repositories.FindResource(name) is not { } drawing) return gameFiles.ProvideResourceByName(name);
            world.Pictures.Add(pictureName, drawing);
        }
        _useCounts[name] = useCount + 1;
        return pictureName;
    }

    /// <summary>Like <see cref="ProvideResourceByName(string)"/>, but unloads the picture when the scene ends.</summary>
    public string? ProvideResourceByName(string name, SceneObject scene)
    {
        var pictureName = ProvideResourceByName(name);
        var isFromBundle = _useCounts.ContainsKey(name);
        if (isFromBundle) scene.Lifetime.Register(() => UnloadResource(name));
        return pictureName;
    }

    /// <summary>
    /// Releases a picture that a caller no longer needs, and removes it from memory once all callers have released it. Returns false if no picture of
    /// this name from a bundle is in use.
    /// </summary>
    public bool UnloadResource(string name)
    {
        if (!_useCounts.TryGetValue(name, out var useCount)) return false;
        if (useCount > 1) _useCounts[name] = useCount - 1;
        else
        {
            _useCounts.Remove(name);
            world.Pictures.Remove(name.ToLowerInvariant());
        }
        return true;
    }
}

public sealed class DIBundleInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(BundleRepositories), typeof(AssetManager)).SingleInstance();
        builder.RegisterType<FromBundleProvider>().AsSelf().As<IAssetProvider>().SingleInstance();
    }
}
