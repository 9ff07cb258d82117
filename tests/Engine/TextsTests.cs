using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class TextsTests : IDisposable
{
    private readonly string _content = Directory.CreateTempSubdirectory().FullName;
    private readonly string _data = Directory.CreateTempSubdirectory().FullName;

    public TextsTests()
    {
        Directory.CreateDirectory(Path.Combine(_content, "texts"));
        Write("EN", """{ "UI": { "YES": "Yes" }, "PETS": { "YES": "Woof" } }""");
        Write("ES", """{ "UI": { "YES": "Sí" }, "PETS": null }""");
        Write("FR", "{ broken");
    }

    public void Dispose()
    {
        Directory.Delete(_content, recursive: true);
        Directory.Delete(_data, recursive: true);
    }

    [Fact]
    public void A_switch_reaches_all_listeners_and_the_next_run()
    {
        using (var world = NewWorld("DE"))
        {
            var seen = "";
            world.Texts.Switched += () => seen = world.Texts.Get("YES");
            Assert.Equal(("EN", "Yes", "Woof"), (world.Texts.Language, world.Texts.Get("YES"), world.Texts.Get("YES", "PETS")));

            Assert.True(world.Texts.Switch("ES"));
            Assert.Equal("Sí", seen);
            world.Step(0.02f);
        }
        using var next = NewWorld("EN");
        Assert.Equal(("ES", "ES"), (next.Texts.StoredLanguage, next.Texts.Language));
    }

    [Fact]
    public void What_is_missing_or_broken_is_told_and_changes_nothing()
    {
        using var world = NewWorld("ES");
        var told = new List<string>();
        world.Log.Line += (_, text) => told.Add(text);

        Assert.Equal(["NO", "NO"], [world.Texts.Get("NO"), world.Texts.Get("NO")]);
        Assert.Contains("NO", Assert.Single(told));
        Assert.Equal("YES", world.Texts.Get("YES", "PETS"));

        Assert.Equal((false, false), (world.Texts.Switch("DE"), world.Texts.Switch("FR")));
        Assert.Contains("FR.json", told[^1]);
        Assert.Equal(("ES", "Sí"), (world.Texts.Language, world.Texts.Get("YES")));
    }

    private World NewWorld(string language) =>
        new(new WorldOptions { ContentFolder = _content, DataFolder = _data, Language = language });

    private void Write(string language, string text) => File.WriteAllText($"{_content}/texts/{language}.json", text);
}
