using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class ContentReportTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("content").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder, file))!);
        File.WriteAllText(Path.Combine(_folder, file), text);
    }

    [Fact]
    public void Everything_wrong_is_named_with_its_place()
    {
        Write("tables/rooms.json", "{\n  \"a\": 1\n  \"b\": 2\n}");
        Write("tables/twice.json", "{\n  \"a\": 1,\n  \"a\": 2\n}");
        Write("texts/EN.json", "{ \"UI\": {\n  \"PAY\": \"Pay {0}\",\n  \"BYE\": \"Bye\"\n} }");
        Write("texts/ES.json", "{ \"UI\": {\n  \"PAY\": \"Paga\"\n} }");
        Write("pictures/good.svg",
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><rect width="8" height="8"/></svg>""");
        Write("pictures/bad.svg", "<svg");
        Write("sounds/bad.ogg", "no sound");
        Write("sounds/pets/bad.ogg", "no sound");
        using var world = new World(new WorldOptions { ContentFolder = _folder });
        world.Templates.Add("People/Clerk", clerk => clerk.Add<Picture>(picture => picture.Image = "hat"));

        var report = new ContentReport(world);
        report.RunAll();

        Assert.Collection(report.Faults,
            fault => Assert.StartsWith("pictures/bad.svg: ", fault),
            fault => Assert.StartsWith("sounds/bad.ogg: ", fault),
            fault => Assert.Contains("sounds/bad.ogg has the same name", fault),
            fault => Assert.StartsWith("sounds/pets/bad.ogg: ", fault),
            fault => Assert.StartsWith("tables/rooms.json:3: ", fault),
            fault => Assert.StartsWith("tables/twice.json:3: ", fault),
            fault => Assert.StartsWith("template People/Clerk: There is no picture hat", fault),
            fault => Assert.StartsWith("texts/EN.json:3: BYE of sheet UI is missing in texts/ES.json", fault),
            fault => Assert.StartsWith("texts/ES.json:2: PAY has other places", fault));
    }
}
