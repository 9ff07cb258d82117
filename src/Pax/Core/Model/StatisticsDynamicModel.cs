using System.Globalization;

namespace Torvane.Core;

/// <summary>A counter that the server keeps.</summary>
public class StatisticsDynamicModel
{
    public string id = null!;
    public int int_value;
    public string? string_value;

    public int GetIntValue() => int_value;

    public string? GetStringValue() =>
        string_value == "" ? int_value.ToString(CultureInfo.InvariantCulture) : string_value;
}
