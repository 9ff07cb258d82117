using System.Globalization;

namespace Torvane.Core;

public class StatisticsDynamicModel
{
    public string? id;
    public int int_value;
    public string? string_value;

    public int GetIntValue() => int_value;

    public string? GetStringValue() =>
        string_value == "" ? int_value.ToString(CultureInfo.InvariantCulture) : string_value;
}
