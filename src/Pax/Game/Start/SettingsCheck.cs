using Newtonsoft.Json;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>Checks that the game can read each settings file that exists.</summary>
internal sealed class SettingsCheck : IContentCheck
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

    /// <summary>Reads all settings once before the game starts, since a file that it can't read would stop it halfway through the start.</summary>
    /// <exception cref="InvalidDataException">Names the file that can't be read.</exception>
    public static void ReadAll(World world)
    {
        foreach (var (file, read) in s_settings)
        {
            try { read(world); }
            catch (JsonException exception) { throw new InvalidDataException($"{file} can't be read: {exception.Message}"); }
        }
    }

    public CheckStage Stage => CheckStage.Reading;

    public void Run(ContentReport report)
    {
        foreach (var (file, read) in s_settings)
            if (report.Content.Has(file)) report.Try(file, () => Read(report, file, read));
    }

    private static void Read(ContentReport report, string file, Func<World, object> read)
    {
        try { read(report.World); }
        catch (JsonException exception) { report.Fault(file, exception.Message); }
    }
}
