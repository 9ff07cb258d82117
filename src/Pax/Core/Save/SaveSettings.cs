using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>Where saves go and how they are written. Saves can only be read with the pass phrase and the salt they were written with.</summary>
public sealed record SaveSettings
{
    public const string File = "settings/save.json";

    /// <summary>The server gets a copy no more often than that, unless somebody insists.</summary>
    public int minSecondsBetweenRemoteSaves { get; init; } = 120;
    public string localSaveFilePath { get; init; } = "Save/LocalSave.json";
    public string remoteSaveFilePath { get; init; } = "Save";
    public string passPhrase { get; init; } = "";

    /// <summary>In hexadecimal.</summary>
    public string salt { get; init; } = "";

    /// <summary>Secrets don't go into any log.</summary>
    public override string ToString() => nameof(SaveSettings);

    public static SaveSettings Read(World world) => JsonConvert.DeserializeObject<SaveSettings>(world.Content.ReadText(File) ?? "")
        ?? throw new InvalidDataException($"{File} is missing or empty");
}
