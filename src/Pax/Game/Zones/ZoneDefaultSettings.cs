using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Zones;

public sealed record ZoneDefaultSettings
{
    public const string File = "settings/zones.json";

    /// <summary>Factors on the speed of builds, by speed level. Builds start at the first, which must be above 0. This game has only one.</summary>
    public float[] buildSpeedFactors { get; init; } = [1];

    public static ZoneDefaultSettings Read(World world) =>
        JsonConvert.DeserializeObject<ZoneDefaultSettings>(world.Content.ReadText(File) ?? "") ?? new();
}

/// <summary>Checks that builds start at a speed above 0, or they would make no progress.</summary>
internal sealed class ZoneSettingsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        var factors = ZoneDefaultSettings.Read(report.World).buildSpeedFactors;
        if (factors is not [> 0, ..])
            report.Fault(ZoneDefaultSettings.File, $"buildSpeedFactors is [{string.Join(", ", factors)}], but must begin with a number above 0");
    }
}
