using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Zones;

public sealed record ZoneDefaultSettings
{
    /// <summary>Every build begins at the first one, so a first one of 0 would stop all builds.</summary>
    public float[] buildSpeedFactors { get; init; } = [1];

    /// <summary>From `settings/zones.json` of the content folder.</summary>
    public static ZoneDefaultSettings Read(World world) => JsonConvert.DeserializeObject<ZoneDefaultSettings>(
        File.ReadAllText(Path.Combine(world.Options.ContentFolder, "settings", "zones.json")))!;
}

internal sealed class ZoneSettingsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        const string file = "settings/zones.json";
        if (File.Exists(report.FullPath(file)) && ZoneDefaultSettings.Read(report.World).buildSpeedFactors is not [> 0, ..])
            report.Fault(file, "Builds begin at the first speed, so it has to be above 0");
    }
}
