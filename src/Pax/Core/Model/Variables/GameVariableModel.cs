using System.Globalization;
using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Core;

public static class GameVariableType
{
    public const string TYPE_LONG = "long";
    public const string TYPE_STRING = "string";
    public const string TYPE_DATETIME = "datetime";
    public const string TYPE_FLOAT = "float";
    public const string TYPE_IMAGE = "image";
}

/// <summary>
/// A value that the server sets for a player, with the type it is meant to have. Reading it as something else, or a value
/// that doesn't parse, is logged and answered with the caller's default.
/// </summary>
public class GameVariableModel
{
    private string? _finalImage;

    [JsonProperty("name")] public string? Name { get; set; }
    [JsonProperty("type")] public string? Type { get; set; }
    [JsonProperty("value")] public string? Value { get; set; }

    public long GetAsLong(long defaultValue, Log log) =>
        !HasType(GameVariableType.TYPE_LONG, "int", log) ? defaultValue :
        long.TryParse(Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number :
        Unreadable(defaultValue, log);

    public string? GetAsString(string? defaultValue, Log log) =>
        HasType(GameVariableType.TYPE_STRING, "string", log) ? Value : defaultValue;

    /// <summary>The hour is the twelve-hour one without a.m. or p.m.: 12 is midnight, and 13 doesn't parse.</summary>
    public DateTime GetAsDateTime(DateTime defaultValue, Log log) =>
        !HasType(GameVariableType.TYPE_DATETIME, "DateTime", log) ? defaultValue :
        DateTime.TryParseExact(Value, "yyyy-MM-dd hh:mm", CultureInfo.InvariantCulture, default, out var date) ? date :
        Unreadable(defaultValue, log);

    public double GetAsDouble(double defaultValue, Log log) =>
        !HasType(GameVariableType.TYPE_FLOAT, "double", log) ? defaultValue :
        double.TryParse(Value, CultureInfo.InvariantCulture, out var number) ? number :
        Unreadable(defaultValue, log);

    /// <summary>The name that its picture is drawn by, once it was loaded.</summary>
    public string? GetAsSprite(string? defaultValue, Log log)
    {
        if (!HasType(GameVariableType.TYPE_IMAGE, "sprite", log)) return defaultValue;
        if (_finalImage is null) log.Error($"Unable to download image for {Name}, returning provided default value.");
        return _finalImage ?? defaultValue;
    }

    public void SetFinalImage(string image) => _finalImage = image;

    private bool HasType(string type, string kind, Log log)
    {
        if (Type == type) return true;
        log.Error($"Trying to read {Name} as an {kind} variable, it's of type {Type}. Returning default value");
        return false;
    }

    private T Unreadable<T>(T defaultValue, Log log)
    {
        log.Error($"Unable to parse server value for {Name}, returning provided default value.");
        return defaultValue;
    }
}
