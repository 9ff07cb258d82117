using System.Runtime.InteropServices;
using Pax.Engine;

namespace Torvane.Online;

/// <summary>What servers are told about this machine.</summary>
public sealed class DeviceIdentifiers(World world)
{
    private const string VendorKey = "device_id";

    /// <summary>"linux-x64"</summary>
    public static string Model => RuntimeInformation.RuntimeIdentifier;

    /// <summary>For advertisers. A computer has no such number, so they get no more than its kind.</summary>
    public string GetIDFA() => Model;

    /// <summary>For the maker of the game: drawn by lot once, so it says nothing about the machine.</summary>
    public string GetIDFV()
    {
        if (!world.Preferences.Has(VendorKey)) world.Preferences.Set(VendorKey, $"{Guid.NewGuid():N}");
        return world.Preferences.GetText(VendorKey);
    }
}
