using System.Globalization;

namespace Pax.Engine;

/// <summary>How each language writes numbers. The program runs without culture data of the machine.</summary>
public static class Cultures
{
    private static readonly Dictionary<string, (string Group, string Point)> s_marks = new()
    {
        ["en"] = (",", "."), ["zh"] = (",", "."), ["ja"] = (",", "."),
        ["es"] = (".", ","), ["ca"] = (".", ","), ["eu"] = (".", ","), ["de"] = (".", ","),
        ["it"] = (".", ","), ["pt"] = (".", ","),
        ["ru"] = ("\u00a0", ","), ["fr"] = ("\u202f", ","),
    };

    /// <summary>By the two letters of the language, as "de"; the current culture for one that is not known.</summary>
    public static CultureInfo Of(string language)
    {
        if (!s_marks.TryGetValue(language, out var marks)) return CultureInfo.CurrentCulture;
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        var numbers = culture.NumberFormat;
        (numbers.NumberGroupSeparator, numbers.NumberDecimalSeparator) = marks;
        (numbers.PercentGroupSeparator, numbers.PercentDecimalSeparator) = marks;

        // "9%" where the point is one, "9 %" elsewhere.
        numbers.PercentPositivePattern = numbers.PercentNegativePattern = marks.Point == "." ? 1 : 0;
        return culture;
    }
}
