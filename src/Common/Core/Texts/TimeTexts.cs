using System.Globalization;
using System.Numerics;
using Pax.Engine;

namespace Torvane.Core.Game.Utils.ExtensionMethods;

public enum TIME_UNIT { SECOND, MINUTE, HOUR, DAY, MAX_TIME_UNIT }

/// <summary>Writes durations in the player's language, such as "1h 2m", "1 hour 2 minutes" or "1:02:05".</summary>
public static class TimeExtensionsUtil
{
    private static readonly int[] _timeUnitDurations = [1, 60, 3600, 86400];

    /// <summary>
    /// Writes a duration with short units, such as "1h 2m". Units with the amount 0 are left out, but at least one is always written.
    /// </summary>
    /// <param name="maxTimeUnits">How many units to write at most, the largest first. Negative for no limit.</param>
    public static string ToShortReadableTime<T>(
        this T seconds, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit)
        where T : INumber<T> =>
        Write(Whole(seconds), maxTimeUnits, lowestTimeUnit, highestTimeUnit, (_, unit) => GetTimeUnitShortName(unit, texts));

    /// <summary>Like <see cref="ToShortReadableTime{T}"/>, but with whole words, such as "1 hour 2 minutes".</summary>
    public static string ToLongReadableTime<T>(
        this T seconds, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit)
        where T : INumber<T> =>
        Write(Whole(seconds), maxTimeUnits, lowestTimeUnit, highestTimeUnit,
            (amount, unit) => GetTimeUnitLongName(amount, unit, texts));

    /// <summary>Writes a duration with colons, such as "1:02:05".</summary>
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

    /// <summary>Length of a unit in seconds.</summary>
    public static int GetTimeUnitDuration(TIME_UNIT unit) => _timeUnitDurations[(int)unit];

    public static string GetTimeUnitShortName(TIME_UNIT unit, ITexts texts) => texts.Get($"CM_{unit}_SHORT", "COMMON");

    public static string GetTimeUnitLongName(int timeLapsed, TIME_UNIT unit, ITexts texts) =>
        " " + texts.Get(timeLapsed == 1 ? $"CM_{unit}" : $"CM_{unit}S", "COMMON");

    private static int Whole<T>(T seconds) where T : INumber<T> => (int)Math.Floor(double.CreateChecked(seconds));

    private static string Write(
        int seconds, int maxTimeUnits, TIME_UNIT lowest, TIME_UNIT highest, Func<int, TIME_UNIT, string> nameOf)
    {
        var hasLimit = maxTimeUnits >= 0;
        var parts = new List<string>();
        for (var unit = highest; unit >= lowest; unit--)
        {
            var amount = TakeWhole(unit, ref seconds);
            var isOnlyPart = unit == lowest && parts.Count == 0;
            if (amount <= 0 && !isOnlyPart) continue;
            parts.Add(amount.ToString(CultureInfo.CurrentCulture) + nameOf(amount, unit));
            if (hasLimit && parts.Count >= maxTimeUnits) break;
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
