using System.Runtime.InteropServices;
using Pax.Engine;

namespace Torvane.Online;

/// <summary>Identifiers of this computer that are sent to servers.</summary>
public sealed class DeviceIdentifiers(World world)
{
    private const string VendorKey = "device_id";

    /// <summary>Operating system and processor, such as "linux-x64".</summary>
    public static string Model => RuntimeInformation.RuntimeIdentifier;

    /// <summary>The identifier for advertisers. A computer has none, so this is only its <see cref="Model"/>.</summary>
    public string GetIDFA() => Model;

    /// <summary>The identifier of this installation: a random number, created at the first request and then kept in the preferences.</summary>
    public string GetIDFV()
    {
        if (!world.Preferences.Has(VendorKey)) world.Preferences.Set(VendorKey, $"{Guid.NewGuid():N}");
        return world.Preferences.GetText(VendorKey);
    }
}
