using System.Text.Json;

namespace torvane;

internal static class Definitions
{
    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };

    public static T[] Read<T>(string json) => JsonSerializer.Deserialize<T[]>(json, Fields) ?? [];
}
