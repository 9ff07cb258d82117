using System.Globalization;
using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Pax.GameUi;

/// <summary>Formats percentages, amounts and wages for the player.</summary>
public static class Amounts
{
    public static string ToPercentageWithDecimals(this float value, int numberOfDecimals) =>
        value.ToDotSeparated($"P{numberOfDecimals}");

    public static string ToPercentageOptionalDecimals(this float value, int numberOfDecimals, bool addPercentageSymbol) =>
        (value * 100).ToDotSeparatedOptionalDecimals(numberOfDecimals) + (addPercentageSymbol ? "%" : "");

    public static string ToPercentageOptionalDecimalsWithPrefix(this float value, string prefix, int numberOfDecimals) =>
        prefix + value.ToPercentageOptionalDecimals(numberOfDecimals, addPercentageSymbol: true);

    public static string ToDotSeparatedOptionalDecimalsWithPrefix(this float value, string prefix, int numberOfDecimals) =>
        prefix + value.ToDotSeparatedOptionalDecimals(numberOfDecimals);

    /// <summary>Formats a number with up to two decimals if it is below 100, otherwise without decimals.</summary>
    public static string ToDotSeparatedDefaultOptionalDecimals(this float value) =>
        value.ToDotSeparatedOptionalDecimals(value < 100 ? 2 : 0);

    public static string ToDotSeparatedDefaultOptionalDecimals(this double value) =>
        value.ToDotSeparatedOptionalDecimals(value < 100 ? 2 : 0);

    public static string FormatAsInt(this float value) => MathF.Floor(value).ToString("0", CultureInfo.CurrentCulture);
    public static string FormatAsIntWithPrefix(this float value, string prefix) => prefix + value.FormatAsInt();

    public static string FormatAsHourlySalary(this float value, ITexts texts) =>
        "-" + value.ToDotSeparatedDefaultOptionalDecimals() + texts.Get("CM_PER_HOUR", "COMMON");

    public static string ToDotSeparatedWithPrefix(this int value, string prefix) => prefix + value.ToDotSeparated("N0");
}
