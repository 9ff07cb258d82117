using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>How save files are written: as readable JSON (PLAIN), or encrypted.</summary>
public enum eSaveEncodeType { PLAIN, AESEncryption }

/// <summary>Where saves are stored, and how they are encrypted. Read from <see cref="File"/>.</summary>
public sealed class SaveSettings
{
    public const string File = "settings/save.json";

    /// <summary>Seconds that must pass between two uploads to the server. A forced save is uploaded at once.</summary>
    public int minSecondsBetweenRemoteSaves { get; init; } = 120;
    public string localSaveFilePath { get; init; } = "Save/LocalSave.json";
    public string remoteSaveFilePath { get; init; } = "Save";

    /// <summary>Password from which the key for saves is derived, with <see cref="salt"/>. After a change, old saves can't be read.</summary>
    public string passPhrase { get; init; } = "";

    /// <summary>Salt from which the key for saves is derived, in hexadecimal. After a change, old saves can't be read.</summary>
    public string salt { get; init; } = "";

    /// <summary>How new saves are written. Existing saves of both kinds can be read.</summary>
    public eSaveEncodeType encodeType { get; init; } = eSaveEncodeType.AESEncryption;

    public static SaveSettings Read(World world) =>
        JsonConvert.DeserializeObject<SaveSettings>(world.Content.ReadText(File) ?? "")
        ?? throw new InvalidDataException($"{File} is missing or empty");
}
