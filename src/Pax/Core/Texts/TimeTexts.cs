using System.Globalization;
using System.Numerics;
using Pax.Engine;

namespace Torvane.Core.Game.Utils.ExtensionMethods;

public enum TIME_UNIT { SECOND, MINUTE, HOUR, DAY, MAX_TIME_UNIT }

/// <summary>Durations as the player reads them: "1h 2m", "1 hour 2 minutes" or "1:02:05".</summary>
public static class TimeExtensionsUtil
{
    private static readonly int[] _timeUnitDurations = [1, 60, 3600, 86400];

    /// <summary>Never empty: a zero duration shows the lowest unit. A negative maximum is none.</summary>
    public static string ToShortReadableTime<T>(
        this T seconds, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit)
        where T : INumber<T> =>
        Write(Whole(seconds), maxTimeUnits, lowestTimeUnit, highestTimeUnit, (_, unit) => GetTimeUnitShortName(unit, texts));

    public static string ToLongReadableTime<T>(
        this T seconds, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit)
        where T : INumber<T> =>
        Write(Whole(seconds), maxTimeUnits, lowestTimeUnit, highestTimeUnit,
            (amount, unit) => GetTimeUnitLongName(amount, unit, texts));

    public static string ToCronometer<T>(this T seconds, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) where T : INumber<T>
    {
        var text = "";
        var rest = Whole(seconds);
        for (var unit = highestTimeUnit; unit >= lowestTimeUnit; unit--)
        {
            var amount = TakeWhole(unit, ref rest);
            text += unit == highestTimeUnit ? $"{amount}" : $":{amount:00}";
        }
        return text;
    }

    public static int GetTimeUnitDuration(TIME_UNIT unit) => _timeUnitDurations[(int)unit];

    public static string GetTimeUnitShortName(TIME_UNIT unit, ITexts texts) => texts.Get($"CM_{unit}_SHORT", "COMMON");

    public static string GetTimeUnitLongName(int timeLapsed, TIME_UNIT unit, ITexts texts) =>
        " " + texts.Get(timeLapsed == 1 ? $"CM_{unit}" : $"CM_{unit}S", "COMMON");

    private static int Whole<T>(T seconds) where T : INumber<T> => (int)Math.Floor(double.CreateChecked(seconds));

    private static string Write(
        int seconds, int maxTimeUnits, TIME_UNIT lowest, TIME_UNIT highest, Func<int, TIME_UNIT, string> nameOf)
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
