namespace Torvane.Core.Game.Utils.ExtensionMethods;

public static class DateTimeExtensions
{
    /// <summary>Without a time zone, so what lies between it and a date in universal time is the Unix timestamp.</summary>
    public static readonly DateTime startDate = new(1970, 1, 1);

    public static int ToTimestamp(this DateTime date) => (int)(date - startDate).TotalSeconds;
    public static DateTime ToDateTime(int value) => startDate.AddSeconds(value);

    /// <summary>Midnight of the latest such weekday, today included.</summary>
    public static DateTime StartOfWeek(this DateTime dateTime, DayOfWeek startofWeek) =>
        dateTime.Date.AddDays(-((7 + dateTime.DayOfWeek - startofWeek) % 7));
}
