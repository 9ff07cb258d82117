using System.Globalization;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Core.Game.Utils
{
    public static class DoubleExtensions
    {
        public static string ToDotSeparated(this double value, string format) => Write(value, format, CultureInfo.CurrentCulture);
        public static string ToSpaceSeparated(this double value, string format) => Write(value, format, IntExtensions.Spaced);

        /// <summary>
        /// A decimal keeps 15 digits of a double and rounds halves away from zero, so 2.675 reads 2.68. What is too large for
        /// one is written as it is.
        /// </summary>
        private static string Write(double value, string format, IFormatProvider culture) =>
            Math.Abs(value) < (double)decimal.MaxValue
                ? ((decimal)value).ToString(format, culture) : value.ToString(format, culture);
    }
}

namespace Torvane.Core.Game.Utils.ExtensionMethods
{
    public static class FloatExtensions
    {
        public static string ToDotSeparated(this float value, string format) => Write(value, format, CultureInfo.CurrentCulture);
        public static string ToSpaceSeparated(this float value, string format) => Write(value, format, IntExtensions.Spaced);

        /// <summary>A share as the player reads it: "30%", and "1.3%" where a whole number would be another one.</summary>
        public static string ToPercent(this float share) =>
            share.ToDotSeparated(Math.Round((decimal)share, 3, MidpointRounding.AwayFromZero) % 0.01m == 0 ? "P0" : "P1");

        /// <summary>As for a double, with the 7 digits that a single holds.</summary>
        private static string Write(float value, string format, IFormatProvider culture) =>
            Math.Abs(value) < (float)decimal.MaxValue
                ? ((decimal)value).ToString(format, culture) : value.ToString(format, culture);
    }

    public static class IntExtensions
    {
        internal static readonly NumberFormatInfo Spaced = new() { NumberGroupSeparator = " " };

        public static string ToDotSeparated(this int value, string format) => value.ToString(format, CultureInfo.CurrentCulture);
        public static string ToSpaceSeparated(this int value, string format) => value.ToString(format, Spaced);
        public static DateTime ToDate(this int timestamp) => DateTimeExtensions.ToDateTime(timestamp);
    }
}
