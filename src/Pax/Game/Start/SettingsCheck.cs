using Newtonsoft.Json;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using Torvane.Zones;

namespace Torvane.Pax.Game;

/// <summary>The game can read each file of settings that there is.</summary>
internal sealed class SettingsCheck : IReadingCheck
{
    private static readonly (string File, Func<World, object> Read)[] s_settings =
    [
        (GameSettings.File, GameSettings.Read),
        (SaveSettings.File, SaveSettings.Read),
        (CoreServerSettings.File, CoreServerSettings.Read),
        (SupportDeskSettings.File, SupportDeskSettings.Read),
        (TimeToGemsService.Settings.File, TimeToGemsService.Settings.Read),
        (ZoneDefaultSettings.File, ZoneDefaultSettings.Read),
        (WarehouseLooks.File, world => new WarehouseLooks(world)),
    ];

    /// <summary>Before the game begins, since it would get stuck half-way: with a sentence that names the file.</summary>
    public static void ReadAll(World world)
    {
        foreach (var (file, read) in s_settings)
        {
            try { read(world); }
            catch (JsonException exception) { throw new InvalidDataException($"{file} can't be read: {exception.Message}"); }
        }
    }

    public void Run(ContentReport report)
    {
        foreach (var (file, read) in s_settings)
            if (report.Content.Has(file)) report.Try(file, () => read(report.World));
    }
}
