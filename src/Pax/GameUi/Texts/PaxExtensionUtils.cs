using System.Globalization;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Pax.GameUi;

/// <summary>Percentages, gains and salaries as the player reads them. Decimals that are zero are left out.</summary>
public static class PaxExtensionUtils
{
    public static string ToPercentageWithDecimals(this float value, int numberOfDecimals) =>
        value.ToDotSeparated($"P{numberOfDecimals}");

    public static string ToPercentageOptionalDecimals(this float value, int numberOfDecimals, bool addPercentageSymbol) =>
        (value * 100).ToDotSeparatedOptionalDecimals(numberOfDecimals) + (addPercentageSymbol ? "%" : "");

    public static string ToPercentageOptionalDecimalsWithPrefix(this float value, string prefix, int numberOfDecimals) =>
        prefix + value.ToPercentageOptionalDecimals(numberOfDecimals, addPercentageSymbol: true);

    public static string ToDotSeparatedOptionalDecimals(this float value, int numberOfDecimals) =>
        value.ToDotSeparated(GetOptionalDecimalsFormat(numberOfDecimals));

    public static string ToDotSeparatedOptionalDecimals(this double value, int numberOfDecimals) =>
        Core.Game.Utils.DoubleExtensions.ToDotSeparated(value, GetOptionalDecimalsFormat(numberOfDecimals));

    public static string ToDotSeparatedOptionalDecimalsWithPrefix(this float value, string prefix, int numberOfDecimals) =>
        prefix + value.ToDotSeparatedOptionalDecimals(numberOfDecimals);

    /// <summary>Cents only below a hundred.</summary>
    public static string ToDotSeparatedDefaultOptionalDecimals(this float value) =>
        value.ToDotSeparatedOptionalDecimals(value < 100 ? 2 : 0);

    public static string ToDotSeparatedDefaultOptionalDecimals(this double value) =>
        value.ToDotSeparatedOptionalDecimals(value < 100 ? 2 : 0);

    public static string FormatAsInt(this float value) => MathF.Floor(value).ToString("0", CultureInfo.CurrentCulture);
    public static string FormatAsIntWithPrefix(this float value, string prefix) => prefix + value.FormatAsInt();

    public static string FormatAsHourlySalary(this float value, ITexts texts) =>
        "-" + value.ToDotSeparatedDefaultOptionalDecimals() + texts.Get("CM_PER_HOUR", "COMMON");

    public static string ToDotSeparatedWithPrefix(this int value, string prefix) => prefix + value.ToDotSeparated("N0");

    /// <summary>A sum of coins, which are always whole.</summary>
    public static string ToMoney(this double value, ITexts texts) => value < 100
        ? value.ToDotSeparated("N0") : value.ToShortUnitWithUnits(texts);

    /// <summary>At most so many decimals.</summary>
    private static string GetOptionalDecimalsFormat(int numberOfDecimals) =>
        numberOfDecimals < 1 ? "#,0" : "#,0." + new string('#', numberOfDecimals);
}
