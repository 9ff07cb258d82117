using Pax.Engine;

namespace Pax.Tests.Engine;

public class CrashReportTests
{
    [Fact]
    public void A_crash_report_contains_the_exception_and_the_last_lines_of_the_log()
    {
        using var folder = new TestFolder();
        using var world = new World(new WorldOptions { DataFolder = folder.FullName });
        for (var line = 1; line <= 101; line++) world.Log.Info($"Line {line}.");
        world.CrashReports.UserId = "index5f3a9c";
        Assert.False(world.CrashReports.WriteWithoutCatching(new InvalidOperationException("The roof came down")));

        var report = File.ReadAllText(Path.Combine(folder.FullName, CrashReports.File));
        Assert.All(["player index5f3a9c", "The roof came down", "Line 2.", "Line 101."], part => Assert.Contains(part, report));
        Assert.DoesNotContain("Line 1.", report);
    }
}
