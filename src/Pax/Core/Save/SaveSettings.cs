using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>Plain, for whoever wants to read what the game writes.</summary>
public enum eSaveEncodeType { PLAIN, AESEncryption }

/// <summary>Where saves go and how they are written.</summary>
public sealed class SaveSettings
{
    public const string File = "settings/save.json";

    /// <summary>The server gets a copy no more often than that, unless somebody insists.</summary>
    public int minSecondsBetweenRemoteSaves { get; init; } = 120;
    public string localSaveFilePath { get; init; } = "Save/LocalSave.json";
    public string remoteSaveFilePath { get; init; } = "Save";

    /// <summary>A save can only be read with the pass phrase and the salt (in hexadecimal) that it was written with.</summary>
    public string passPhrase { get; init; } = "";
    public string salt { get; init; } = "";

    /// <summary>Saves are read however they were written.</summary>
    public eSaveEncodeType encodeType { get; init; } = eSaveEncodeType.AESEncryption;

    public static SaveSettings Read(World world) =>
        JsonConvert.DeserializeObject<SaveSettings>(world.Content.ReadText(File) ?? "")
        ?? throw new InvalidDataException($"{File} is missing or empty");
}
