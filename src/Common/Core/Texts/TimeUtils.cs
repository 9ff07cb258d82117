namespace Torvane.Pax.Utils;

public static class TimeUtils
{
    public const int SECONDS_IN_MINUTE = 60;
    public const int SECONDS_IN_HOUR = 3600;
    public const int SECONDS_IN_DAY = 86400;

    public static int MinutesToSeconds(int minutes) => minutes * SECONDS_IN_MINUTE;
    public static int HoursToSeconds(int hours) => hours * SECONDS_IN_HOUR;
    public static int DaysToSeconds(int days) => days * SECONDS_IN_DAY;

    public static float SecondsToMinutes(float seconds) => seconds / SECONDS_IN_MINUTE;
    public static float SecondsToHours(float seconds) => seconds / SECONDS_IN_HOUR;
    public static float SecondsToDays(float seconds) => seconds / SECONDS_IN_DAY;

    /// <summary>Converts Unix seconds to whole days since 1970.</summary>
    public static int ConvertToDayTimestamp(int timestamp) => timestamp / SECONDS_IN_DAY;

    /// <summary>Converts days since 1970 to Unix seconds, at the beginning of that day. This game doesn't use it.</summary>
    public static int ConvertDayToTimestamp(int dayTimestamp) => dayTimestamp * SECONDS_IN_DAY;
}
