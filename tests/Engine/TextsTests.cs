using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class TextsTests : IDisposable
{
    private readonly TestFolder _content = new();
    private readonly TestFolder _data = new();

    public TextsTests()
    {
        _content.Write("texts/EN.json", """{ "UI": { "YES": "Yes" }, "PETS": { "YES": "Woof" } }""");
        _content.Write("texts/ES.json", """{ "UI": { "YES": "Sí" }, "PETS": null }""");
        _content.Write("texts/FR.json", "{ broken");
    }

    public void Dispose()
    {
        _content.Dispose();
        _data.Dispose();
    }

    [Fact]
    public void A_switch_reaches_all_listeners_and_the_next_run()
    {
        using (var world = NewWorld("DE"))
        {
            var seen = "";
            var later = "";
            world.Texts.Switched += () => seen = $"{world.Texts.Get("YES")} {1.5}";
            Assert.Equal(("EN", "Yes", "Woof"), (world.Texts.Language, world.Texts.Get("YES"), world.Texts.Get("YES", "PETS")));
            world.Loop.Start(async () =>
            {
                await world.Loop.NextFrame();
                later = $"{1.5}";
            });

            Assert.True(world.Texts.Switch("ES"));
            Assert.Equal("Sí 1,5", seen);
            world.Play(0.1);
            Assert.Equal("1,5", later);
        }
        using (var next = NewWorld("EN")) Assert.Equal(("ES", "ES"), (next.Texts.StoredLanguage, next.Texts.Language));
        using var forced = NewWorld("ES", forced: "EN");
        Assert.Equal(("ES", "EN"), (forced.Texts.StoredLanguage, forced.Texts.Language));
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

    private World NewWorld(string language, string forced = "") => new(new WorldOptions
    {
        ContentFolder = _content.FullName, DataFolder = _data.FullName, Language = language, ForcedLanguage = forced,
    });
}
