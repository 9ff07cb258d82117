using Pax.Engine;

namespace Torvane.Core;

/// <summary>Finds pictures by the names that tables and scripts know them by.</summary>
public interface IAssetProvider
{
    /// <summary>The name that it is drawn by; none when there is no such picture.</summary>
    string? ProvideResourceByName(string name);
}

/// <summary>A name may tell a folder that the picture doesn't lie in: "Oro/UI/build_icons/build_ray" is build_ray.</summary>
public sealed class AssetManager(World world) : IAssetProvider
{
    public string? ProvideResourceByName(string name)
    {
        if (world.Pictures.Has(name)) return name;
        var last = name[(name.LastIndexOf('/') + 1)..];
        return world.Pictures.Has(last) ? last : null;
    }
}
