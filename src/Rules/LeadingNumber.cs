using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace torvane;

/// <summary>Reads the number at the beginning of a text, and ignores what follows. Null if the text begins with no number.</summary>
internal static partial class LeadingNumber
{
    public static int? Integer(string text)
    {
        var match = IntegerPattern().Match(text);
        if (!match.Success) return null;

        var number = match.Groups["hex"] is { Success: true } hex
            ? BigInteger.Parse("0" + hex.Value, NumberStyles.HexNumber) // Without the 0, "FF" would be -1.
            : BigInteger.Parse(match.Groups["digits"].Value);
        if (match.Groups["sign"].Value == "-") number = -number;
        return (int)BigInteger.Clamp(number, int.MinValue, int.MaxValue);
    }

    public static double? Number(string text)
    {
        var match = NumberPattern().Match(text);
        if (!match.Success) return null;

        // JSON has no infinity.
        return Math.Clamp(double.Parse(match.Value.TrimStart(), CultureInfo.InvariantCulture), double.MinValue, double.MaxValue);
    }

    [GeneratedRegex(@"^\s*(?<sign>[+-]?)(0[xX](?<hex>[0-9a-fA-F]+)|(?<digits>[0-9]+))")]
    private static partial Regex IntegerPattern();

    [GeneratedRegex(@"^\s*[+-]?([0-9]+\.?[0-9]*|\.[0-9]+)([eE][+-]?[0-9]+)?")]
    private static partial Regex NumberPattern();
}
