using Pax.Engine;

namespace Torvane.Pools;

public interface IAssetProvider
{
    /// <summary>The name of a picture that is there; none, and a logged error, when there is no such picture.</summary>
    string? ProvideSpriteFromAtlasByName(string name);
}

/// <summary>Some names carry the folder that their picture once lay in, as "icons/build_ray".</summary>
public sealed class AssetManager(World world) : IAssetProvider
{
    public string? ProvideSpriteFromAtlasByName(string name)
    {
        if (world.Pictures.Has(name)) return name;
        var last = name[(name.LastIndexOf('/') + 1)..];
        if (world.Pictures.Has(last)) return last;
        world.Log.Error($"There is no picture {name}");
        return null;
    }
}
