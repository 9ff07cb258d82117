using Autofac;
using Pax.Engine;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>
/// Pictures from the bundles that were downloaded, then from what the game ships. One from a bundle is open as long as somebody
/// uses it, under its name in lower case.
/// </summary>
public sealed class FromBundleProvider(World world, BundleRepositories repositories, AssetManager next) : IAssetProvider
{
    private readonly Dictionary<string, int> _uses = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Open until <see cref="UnloadResource"/>, which each one who has asked calls once.</summary>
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

    /// <summary>Let go with the scene.</summary>
    public string? ProvideResourceByName(string name, SceneObject scene)
    {
        var picture = ProvideResourceByName(name);
        if (_uses.ContainsKey(name)) scene.Lifetime.Register(() => UnloadResource(name));
        return picture;
    }

    /// <summary>False for what no bundle has brought.</summary>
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
