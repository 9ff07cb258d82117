using Pax.Engine;
using Pax.Tests.Engine.Canvas;

namespace Pax.Tests.Engine;

public sealed class ContentReportTests
{
    [Fact]
    public void The_content_report_names_each_mistake_with_its_file()
    {
        using var content = new TestFolder();
        content.Write("texts/EN.json", "{ \"UI\": {\n  \"PAY\": \"Pay {0}\",\n  \"BYE\": \"Bye\",\n  \"GO\": \"Go\"\n} }");
        content.Write("texts/ES.json", "{ \"UI\": {\n  \"PAY\": \"Paga\",\n  \"GO\": null\n} }");
        content.Write("pictures/good.svg",
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><rect width="8" height="8"/></svg>""");
        content.Write("pictures/bad.svg", "<svg");
        content.Write("sounds/bad.ogg", "no sound");
        content.Write("sounds/pets/bad.ogg", "no sound");
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });
        world.Templates.Add("People/Clerk", clerk => clerk.Add<Picture>(picture => picture.Image = "hat"));

        var report = new ContentReport(world);
        report.RunAll();

        Assert.Collection(report.Faults,
            fault => Assert.StartsWith("pictures/bad.svg: ", fault),
            fault => Assert.Equal("sounds/bad.ogg: The file must be an Ogg Vorbis sound (and sounds/pets/bad.ogg)", fault),
            fault => Assert.StartsWith("sounds/pets/bad.ogg: sounds/bad.ogg has the same name", fault),
            fault => Assert.StartsWith("texts/EN.json:3: BYE of sheet UI is missing in texts/ES.json", fault),
            fault => Assert.StartsWith("texts/EN.json:4: GO of sheet UI is missing in texts/ES.json", fault),
            fault => Assert.StartsWith("texts/ES.json:2: PAY of sheet UI has no placeholder, but {0} in texts/EN.json", fault),
            fault => Assert.StartsWith("template People/Clerk: There is no picture hat", fault));
    }

    [Fact]
    public void An_unreadable_table_is_reported_without_any_further_checks()
    {
        using var content = new TestFolder();
        content.Write("tables/rooms.json", "{\n  \"a\": 1\n  \"b\": 2\n}");
        content.Write("tables/twice.json", "{\n  \"a\": 1,\n  \"a\": 2\n}");
        content.Write("pictures/bad.svg", "<svg");
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });

        var report = new ContentReport(world);
        report.RunAll();

        Assert.Collection(report.Faults,
            fault => Assert.StartsWith("tables/rooms.json:3: ", fault),
            fault => Assert.StartsWith("tables/twice.json:3: ", fault));
    }

    [Fact]
    public void A_mistake_that_appears_at_many_places_is_reported_once()
    {
        using var content = new TestFolder();
        content.Write("texts/EN.json", "{}");
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });
        var report = new ContentReport(world);
        report.Fault("menu b", "No text PAY");
        foreach (var menu in "bacdefg") report.Try($"menu {menu}", () => world.Log.Warning("No text PAY"));
        report.Fault("texts/EN.json", 3, "No text PAY at all");
        report.Fault("texts/EN.json", 9, "No text PAY at all");
        report.Fault("gallery c", "No text PAY at all");
        Assert.Equal(
        [
            "menu a: No text PAY (and menu b, menu c, menu d, 3 more places)",
            "texts/EN.json:3: No text PAY at all (and texts/EN.json:9, gallery c)",
        ], report.Faults);
    }

    [Fact]
    public void An_exception_is_reported_with_its_cause_and_the_first_line_of_code_outside_the_engine()
    {
        using var world = new World();
        var report = new ContentReport(world);
        var scene = world.Open();
        report.Try("start", () =>
        {
            try { scene.SetParent(scene); }
            catch (Exception exception) { world.Log.Error(new ArgumentException("No city", exception), "Start"); }
        });
        Assert.Matches("^start: Start: System.ArgumentException: No city ---> System.InvalidOperationException: .* can't become a child of .* "
            + @"at .* in \./tests/Engine/ContentReportTests.cs:line \d+$", Assert.Single(report.Faults));
    }
}
