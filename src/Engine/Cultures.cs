using System.Globalization;

namespace Pax.Engine;

/// <summary>How each language formats numbers. The program runs without the machine's culture data, so the formats are listed here.</summary>
public static class Cultures
{
    private static readonly Dictionary<string, (string Group, string Decimal)> s_separators = new()
    {
        ["en"] = (",", "."), ["zh"] = (",", "."), ["ja"] = (",", "."),
        ["es"] = (".", ","), ["ca"] = (".", ","), ["eu"] = (".", ","), ["de"] = (".", ","),
        ["it"] = (".", ","), ["pt"] = (".", ","),
        ["ru"] = ("\u00a0", ","), ["fr"] = ("\u202f", ","),
    };

    /// <summary>
    /// Culture with the number format of a language, given as two letters such as "de". An unknown language gets the current culture.
    /// </summary>
    public static CultureInfo Of(string language)
    {
        if (!s_separators.TryGetValue(language, out var separators)) return CultureInfo.CurrentCulture;
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        var numbers = culture.NumberFormat;
        (numbers.NumberGroupSeparator, numbers.NumberDecimalSeparator) = separators;
        (numbers.PercentGroupSeparator, numbers.PercentDecimalSeparator) = separators;

        // Languages with a decimal point write "9%", those with a decimal comma "9 %".
        var percentPattern = separators.Decimal == "." ? 1 : 0;
        numbers.PercentPositivePattern = percentPattern;
        numbers.PercentNegativePattern = percentPattern;
        return culture;
    }
}
