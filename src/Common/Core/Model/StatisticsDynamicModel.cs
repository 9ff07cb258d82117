using System.Globalization;

namespace Torvane.Core;

/// <summary>A statistic of the player that the server stores, as a number or a text.</summary>
public class StatisticsDynamicModel
{
    public string id = null!;
    public int int_value;
    public string? string_value;

    public int GetIntValue() => int_value;

    /// <summary>The text, or the number as text if the text is empty. This game doesn't use it.</summary>
    public string? GetStringValue() =>
        string_value == "" ? int_value.ToString(CultureInfo.InvariantCulture) : string_value;
}
