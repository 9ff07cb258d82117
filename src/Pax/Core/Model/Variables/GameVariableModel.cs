using Newtonsoft.Json;

namespace Torvane.Core;

public static class GameVariableType
{
    public const string TYPE_LONG = "long";
    public const string TYPE_STRING = "string";
    public const string TYPE_DATETIME = "datetime";
    public const string TYPE_FLOAT = "float";
    public const string TYPE_IMAGE = "image";
}

/// <summary>A value that the server sets for a player, with the type it is meant to have.</summary>
public class GameVariableModel
{
    [JsonProperty("name")] public string? Name { get; set; }
    [JsonProperty("type")] public string? Type { get; set; }
    [JsonProperty("value")] public string? Value { get; set; }
}
