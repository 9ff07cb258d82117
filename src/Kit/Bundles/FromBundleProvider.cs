using Autofac;
using Pax.Engine;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>
/// Provides pictures from downloaded bundles, or from the game's own files if no bundle contains them. While a picture from a bundle is in use, the
/// world's pictures contain it under its name in lower case.
/// </summary>
public sealed class FromBundleProvider(World world, BundleRepositories repositories, AssetManager next) : IAssetProvider
{
    private readonly Dictionary<string, int> _uses = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Returns the name under which the picture can be drawn, or null if there is none. A caller who no longer needs the picture has to call
    /// <see cref="UnloadResource"/>.
    /// </summary>
    public string? ProvideResourceByName(string name)
    {
        var picture = name.ToLowerInvariant();
        if (!_uses.TryGetValue(name, out var uses))
        {
            if (repositories.FindResource(name) is not { } drawing) return next.ProvideResourceByName(name);
            world.Pictures.Add(picture, drawing);
        }
        _uses[name] = uses + 1;
        return picture;
    }

    /// <summary>
    /// Returns the name under which the picture can be drawn, or null if there is none. The picture is released when the scene ends.
    /// </summary>
    public string? ProvideResourceByName(string name, SceneObject scene)
    {
        var picture = ProvideResourceByName(name);
        if (_uses.ContainsKey(name)) scene.Lifetime.Register(() => UnloadResource(name));
        return picture;
    }

    /// <summary>
    /// Releases a picture that a caller no longer needs, and removes it from memory once all callers have released it. Returns false if no picture of
    /// this name from a bundle is in use.
    /// </summary>
    public bool UnloadResource(string name)
    {
        if (!_uses.TryGetValue(name, out var uses)) return false;
        if (uses > 1) _uses[name] = uses - 1;
        else
        {
            _uses.Remove(name);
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
