using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Core.Game.Utils;

/// <summary>Large amounts with a unit. Below a hundred million they are written in full.</summary>
public static class ExtensionsUtil
{
    private const double SmallestWithUnit = 1e8;

    /// <summary>Not 1000: what would read 1000 in its unit goes to the next one.</summary>
    private const double LargestInUnit = 999.99999999;

    private static readonly string[] _unitShortNames =
    [
        "M", "B", "T", "q", "Q", "s", "S", "o", "N", "d", "U", "D", "Td", "qd", "Qd", "sd", "Sd", "Od", "Nd", "V",
        "Uv", "Dv", "Tv", "qv", "Qv", "sv", "Sv", "Ov", "Nv", "Tg", "Ut", "Dt", "Tt", "qt", "Qt", "st", "St", "Ot", "Nt", "[X]",
    ];

    /// <summary>Powers of a thousand, from the million.</summary>
    public enum UNIT
    {
        NONE = -1,
        MILLION, BILLION, TRILLION, QUADRILLION, QUINTILLION, SEXTILLION, SEPTILLION, OCTILLION, NONILLION, DECILLION,
        UNDECILLION, DUODECILLION, TREDECILLION, QUATTORDECILLION, QUINDECILLION, SEXDECILLION, SEPTENDECILLION, OCTODECILLION,
        NOVEMDECILLION, VIGINTILLION, UNVIGINTILLION, DUOVIGINTILLION, TRESVIGINTILLION, QUATTUORVIGINTILLION,
        QUINQUAVIGINTILLION, SESVIGINTILLION, SEPTEMVIGINTILLION, OCTOVIGINTILLION, NOVEMVIGINTILLION, TRIGINTILLION,
        UNTRIGINTILLION, DUOTRIGINTILLION,
        TRESTRIGINTILLION, QUATTUORTRIGINTILLION, QUINQUATRIGINTILLION, SESTRIGINTILLION, SEPTENTRIGINTILLION, OCTOTRIGINTILLION,
        NOVENTRIGINTILLION, A_LOT, MAX_UNIT,
    }

    public static string ToShortUnitWithUnits(this double value, ITexts texts) => value.ToShortUnit(texts, out var unit) + unit;

    public static string ToShortUnit(this double value, ITexts texts, out string unitStr) =>
        Write(value, texts, GetUnitShortName, out unitStr, centsBelow100: true, unitFormat: "N3");

    public static string ToShortNoDecimalsInUnit(this double value, ITexts texts, out string unitStr) =>
        Write(value, texts, GetUnitShortName, out unitStr, centsBelow100: true);

    public static string ToShortNeverDecimalsInUnit(this double value, ITexts texts, out string unitStr) =>
        value.ToShortNoDecimalsUnit(texts, out unitStr);

    public static string ToShortNoDecimalsUnit(this double value, ITexts texts, out string unitStr) =>
        Write(value, texts, GetUnitShortName, out unitStr);

    public static string ToNoDecimalsNoUnit(this double value, ITexts texts) => value.ToShortNoDecimalsUnit(texts, out _);

    public static string ToLongUnit(this double value, ITexts texts, out string unitStr) =>
        Write(value, texts, (amount, unit) => GetUnitLongName(amount, unit, texts), out unitStr,
            centsBelow100: true, unitFormat: "N3");

    public static string ToLongNoDecimalsUnit(this double value, ITexts texts, out string unitStr) =>
        Write(value, texts, (amount, unit) => GetUnitLongName(amount, unit, texts), out unitStr);

    public static string ToPerSecondUnit(this double value, ITexts texts, out string unitStr) =>
        Write(value, texts, (amount, unit) => GetUnitShortName(amount, unit) + "/sec", out unitStr,
            centsBelow100: true, unitFormat: "N3");

    public static string ToNoDecimalsPerMinuteUnit(this double value, ITexts texts, out string unitStr) =>
        Write(value, texts, (amount, unit) => GetUnitShortName(amount, unit) + "/min", out unitStr);

    public static string GetUnitShortName(double unitValue, UNIT unit) => unit == UNIT.NONE ? "" : _unitShortNames[(int)unit];

    public static string GetUnitLongName(double unitValue, UNIT unit, ITexts texts) =>
        unit == UNIT.NONE ? "" : texts.Get(unitValue == 1 ? $"CM_{unit}" : $"CM_{unit}S", "COMMON");

    private static string Write(
        double value, ITexts texts, Func<double, UNIT, string> nameOf, out string unitStr,
        bool centsBelow100 = false, string unitFormat = "N0")
    {
        if (value < SmallestWithUnit)
        {
            unitStr = nameOf(value, UNIT.NONE);
            return value.ToDotSeparated(centsBelow100 && value < 100 ? "N2" : "N0");
        }
        value /= 1e6;
        var unit = UNIT.MILLION;
        for (; value >= LargestInUnit && unit < UNIT.A_LOT; unit++) value /= 1000;
        unitStr = unit == UNIT.A_LOT ? "" : nameOf(value, unit);
        return unit == UNIT.A_LOT ? texts.Get("CM_A_LOT", "COMMON") : ((float)value).ToDotSeparated(unitFormat);
    }
}
