using Pax.Engine;

namespace Torvane.Core.Game.Utils.ExtensionMethods;

/// <summary>Formats time spans for the player, and converts them to units of time.</summary>
public static class TimeSpanExtensions
{
    public static string ToShortReadableTime(
        this TimeSpan span, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        span.TotalSeconds.ToShortReadableTime(texts, maxTimeUnits, lowestTimeUnit, highestTimeUnit);

    public static string ToLongReadableTime(
        this TimeSpan span, ITexts texts, int maxTimeUnits, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        span.TotalSeconds.ToLongReadableTime(texts, maxTimeUnits, lowestTimeUnit, highestTimeUnit);

    public static string ToCronometer(this TimeSpan span, TIME_UNIT lowestTimeUnit, TIME_UNIT highestTimeUnit) =>
        span.TotalSeconds.ToCronometer(lowestTimeUnit, highestTimeUnit);

    /// <summary>Returns the whole span in one unit: 90 minutes are 1.5 hours.</summary>
    public static double GetTotalTimeLapsed(this TimeSpan span, TIME_UNIT unit) =>
        unit == TIME_UNIT.MAX_TIME_UNIT ? 0 : span.TotalSeconds / TimeExtensionsUtil.GetTimeUnitDuration(unit);

    /// <summary>Returns the part of the span in one unit: of 90 minutes, 30 for minutes and 1 for hours.</summary>
    public static int GetTimeLapsed(this TimeSpan span, TIME_UNIT unit) => unit switch
    {
        TIME_UNIT.SECOND => span.Seconds,
        TIME_UNIT.MINUTE => span.Minutes,
        TIME_UNIT.HOUR => span.Hours,
        TIME_UNIT.DAY => span.Days,
        _ => 0,
    };
}
