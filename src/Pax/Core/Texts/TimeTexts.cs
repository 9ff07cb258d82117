using System.Globalization;
using Pax.Engine;

namespace Torvane.Core.Game.Utils.ExtensionMethods;

public enum TIME_UNIT { SECOND, MINUTE, HOUR, DAY, MAX_TIME_UNIT }

/// <summary>Durations as the player reads them: "1h 2m", "1 hour 2 minutes" or "1:02:05". What is below the lowest unit is dropped.</summary>
public static class TimeExtensionsUtil
{
    private static readonly int[] _timeUnitDurations = [1, 60, 3600, 86400];

    /// <summary>Never empty: a zero duration shows the lowest unit. A negative maximum is none.</summary>
    public static string ToShortReadableTime(
        this int value, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        Write(value, maxTimeUnits, lowestTimeUnit, highestTimeUnit, (amount, unit) => GetTimeUnitShortName(amount, unit, texts));

    public static string ToShortReadableTime(
        this float value, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        WholeSeconds(value).ToShortReadableTime(texts, maxTimeUnits, lowestTimeUnit, highestTimeUnit);

    public static string ToShortReadableTime(
        this TimeSpan value, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        WholeSeconds(value.TotalSeconds).ToShortReadableTime(texts, maxTimeUnits, lowestTimeUnit, highestTimeUnit);

    public static string ToLongReadableTime(
        this int value, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        Write(value, maxTimeUnits, lowestTimeUnit, highestTimeUnit, (amount, unit) => GetTimeUnitLongName(amount, unit, texts));

    public static string ToLongReadableTime(
        this float value, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        WholeSeconds(value).ToLongReadableTime(texts, maxTimeUnits, lowestTimeUnit, highestTimeUnit);

    public static string ToLongReadableTime(
        this TimeSpan value, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        WholeSeconds(value.TotalSeconds).ToLongReadableTime(texts, maxTimeUnits, lowestTimeUnit, highestTimeUnit);

    public static string ToCronometer(this int value, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit)
    {
        var text = "";
        for (var unit = highestTimeUnit; unit >= lowestTimeUnit; unit--)
        {
            var amount = TakeWhole(unit, ref value);
            text += unit == highestTimeUnit ? $"{amount}" : $":{amount:00}";
        }
        return text;
    }

    public static string ToCronometer(this float value, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        WholeSeconds(value).ToCronometer(lowestTimeUnit, highestTimeUnit);

    public static string ToCronometer(this TimeSpan value, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        WholeSeconds(value.TotalSeconds).ToCronometer(lowestTimeUnit, highestTimeUnit);

    public static int GetTimeUnitDuration(TIME_UNIT unit) => _timeUnitDurations[(int)unit];

    public static string GetTimeUnitShortName(int timeLapsed, TIME_UNIT unit, ITexts texts) => texts.Get($"CM_{unit}_SHORT", "COMMON");

    public static string GetTimeUnitLongName(int timeLapsed, TIME_UNIT unit, ITexts texts) =>
        " " + texts.Get(timeLapsed == 1 ? $"CM_{unit}" : $"CM_{unit}S", "COMMON");

    private static int WholeSeconds(double value) => (int)Math.Floor(value);

    private static string Write(int seconds, int maxTimeUnits, TIME_UNIT lowest, TIME_UNIT highest, Func<int, TIME_UNIT, string> nameOf)
    {
        var parts = new List<string>();
        for (var unit = highest; unit >= lowest; unit--)
        {
            var amount = TakeWhole(unit, ref seconds);
            if (amount <= 0 && (unit > lowest || parts.Count > 0)) continue;
            parts.Add(amount.ToString(CultureInfo.CurrentCulture) + nameOf(amount, unit));
            if (maxTimeUnits >= 0 && parts.Count >= maxTimeUnits) break;
        }
        return string.Join(' ', parts);
    }

    private static int TakeWhole(TIME_UNIT unit, ref int seconds)
    {
        var (amount, rest) = Math.DivRem(seconds, GetTimeUnitDuration(unit));
        seconds = rest;
        return amount;
    }
}
