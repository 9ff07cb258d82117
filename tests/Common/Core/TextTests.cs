using System.Globalization;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
using static Torvane.Core.Game.Utils.ExtensionMethods.TIME_UNIT;

namespace Pax.Tests.Core;

public class TextTests
{
    private static readonly Keys s_texts = new();

    /// <summary>Returns each key in place of its text, without the prefix "CM_".</summary>
    private sealed class Keys : ITexts
    {
        public string Language => "EN";
        public string Get(string key, string sheet) => sheet == "COMMON" ? key[3..] : "wrong sheet";
    }

    [Theory]
    [InlineData(12.5, "12.50")]
    [InlineData(2.675, "2.68")]
    [InlineData(-5_000_000, "-5,000,000.00")]
    [InlineData(150.5, "151")]
    [InlineData(99_999_999, "99,999,999")]
    [InlineData(100_000_000, "100.000M")]
    [InlineData(1_500_000_000, "1.500B")]
    [InlineData(999_999_999_999, "1.000T")]
    [InlineData(1e122, "100.000Nt")]
    [InlineData(1e124, "A_LOT")]
    public void Amounts_of_a_hundred_million_or_more_are_written_with_a_unit(double amount, string text) =>
        Assert.Equal(text, amount.ToShortUnitWithUnits(s_texts));

    [Fact]
    public void Amounts_can_be_written_with_long_units_or_without_decimals_or_per_second()
    {
        Assert.Equal(("1.000", "BILLION"), (1e9.ToLongUnit(s_texts, out var one), one));
        Assert.Equal(("1.500", "BILLIONS"), (1.5e9.ToLongUnit(s_texts, out var more), more));
        Assert.Equal(("2", "B"), (1.5e9.ToShortNoDecimalsInUnit(s_texts, out var unit), unit));
        Assert.Equal(("1.500", "B/sec"), (1.5e9.ToPerSecondUnit(s_texts, out var second), second));
        Assert.Equal(("7", "/min"), (7.4.ToNoDecimalsPerMinuteUnit(s_texts, out var minute), minute));
        Assert.Equal("1 200 000", 1_200_000.ToSpaceSeparated("N0"));
    }

    [Fact]
    public void Numbers_use_the_separators_of_the_players_language()
    {
        var before = CultureInfo.CurrentCulture;
        try
        {
            CultureInfo.CurrentCulture = Cultures.Of("de");
            Assert.Equal("99.999.999", 99_999_999d.ToShortUnitWithUnits(s_texts));
            Assert.Equal("100,000M", 1e8.ToShortUnitWithUnits(s_texts));
            Assert.Same(CultureInfo.CurrentCulture, Cultures.Of("tlh"));
        }
        finally { CultureInfo.CurrentCulture = before; }
    }

    [Theory]
    [InlineData(0, -1, SECOND, DAY, "0SECOND_SHORT", "0 SECONDS")]
    [InlineData(61, -1, SECOND, DAY, "1MINUTE_SHORT 1SECOND_SHORT", "1 MINUTE 1 SECOND")]
    [InlineData(3725, 2, SECOND, DAY, "1HOUR_SHORT 2MINUTE_SHORT", "1 HOUR 2 MINUTES")]
    [InlineData(3725, 0, SECOND, DAY, "1HOUR_SHORT", "1 HOUR")]
    [InlineData(90000, -1, SECOND, DAY, "1DAY_SHORT 1HOUR_SHORT", "1 DAY 1 HOUR")]
    [InlineData(30, -1, MINUTE, DAY, "0MINUTE_SHORT", "0 MINUTES")]
    public void Durations_are_written_in_units_with_the_largest_first(
        int seconds, int units, TIME_UNIT lowest, TIME_UNIT highest, string shortText, string longText)
    {
        Assert.Equal(shortText, (seconds + 0.9f).ToShortReadableTime(s_texts, units, lowest, highest));
        Assert.Equal(longText, seconds.ToLongReadableTime(s_texts, units, lowest, highest));
    }

    [Theory]
    [InlineData(3725, HOUR, "1:02:05")]
    [InlineData(65, HOUR, "0:01:05")]
    [InlineData(65, MINUTE, "1:05")]
    public void A_stopwatch_shows_its_time_with_colons(int seconds, TIME_UNIT highest, string text) =>
        Assert.Equal(text, seconds.ToCronometer(SECOND, highest));

    [Theory]
    [InlineData("2026-03-08", "2026-03-02")]
    [InlineData("2026-03-09", "2026-03-09")]
    public void A_week_starts_on_the_latest_Monday(string day, string monday) =>
        Assert.Equal(DateTime.Parse(monday), DateTime.Parse(day).AddHours(15).StartOfWeek(DayOfWeek.Monday));
}
