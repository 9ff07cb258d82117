using Pax.Engine;

namespace Pax.Tests.Game;

public sealed class TimeToGemsTests
{
    [Theory]
    [InlineData(-5, 1)]
    [InlineData(60, 1)]
    [InlineData(600, 4)]
    [InlineData(2100, 9)]
    [InlineData(1950, 8)] // 8.5 is rounded to the even number.
    [InlineData(14_400, 40)]
    [InlineData(1e6f, 40)]
    public void The_price_for_skipping_a_remaining_time_is_interpolated_between_the_prices_in_the_settings(float seconds, int gems)
    {
        using var world = new World();
        Assert.Equal(gems, new TimeToGemsService(TimeToGemsService.Settings.Read(world)).GetGemsCost(seconds));
    }

    /// <summary>With such prices, skipping a wait could be free, or cost less the longer the wait is.</summary>
    [Theory]
    [InlineData("[]", "[]")]
    [InlineData("[60, 600]", "[1]")]
    [InlineData("[600, 60]", "[1, 4]")]
    [InlineData("[60, 600]", "[4, 1]")]
    public void The_prices_for_skipping_time_are_reported_as_faulty_unless_a_longer_time_costs_more_gems(string seconds, string gems)
    {
        using var folder = new TestFolder();
        folder.Write(TimeToGemsService.Settings.File,
            $$"""{"secondsIntervals": {{seconds}}, "gemsPerSecondsIntervals": {{gems}}}""");
        using var world = new World(new WorldOptions { ContentFolder = folder.FullName });
        var report = new ContentReport(world);
        report.RunAll();
        Assert.Contains(report.Faults, fault => fault.StartsWith(TimeToGemsService.Settings.File));
    }
}
