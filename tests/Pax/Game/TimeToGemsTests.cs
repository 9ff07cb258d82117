using Pax.Engine;

namespace Pax.Tests.Game;

public sealed class TimeToGemsTests
{
    [Theory]
    [InlineData(-5, 1)]
    [InlineData(60, 1)]
    [InlineData(600, 4)]
    [InlineData(2100, 9)]
    [InlineData(1950, 8)] // 8.5 goes to the even number.
    [InlineData(14_400, 40)]
    [InlineData(1e6f, 40)]
    public void Waiting_costs_more_the_longer_it_takes(float seconds, int gems)
    {
        using var world = new World();
        Assert.Equal(gems, new TimeToGemsService(TimeToGemsService.Settings.Read(world)).GetGemsCost(seconds));
    }

    /// <summary>Otherwise waiting would cost nothing, or less the longer it takes.</summary>
    [Theory]
    [InlineData("[]", "[]")]
    [InlineData("[60, 600]", "[1]")]
    [InlineData("[600, 60]", "[1, 4]")]
    [InlineData("[60, 600]", "[4, 1]")]
    public void A_list_that_would_give_time_away_is_refused(string seconds, string gems)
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
