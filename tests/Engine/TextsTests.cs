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
    public void A_change_of_language_is_announced_and_kept_for_the_next_run()
    {
        using (var world = NewWorld("DE"))
        {
            var textAtSwitch = "";
            var numberAfterAwait = "";
            world.Texts.Switched += () => textAtSwitch = $"{world.Texts.Get("YES")} {1.5}";
            Assert.Equal(("EN", "Yes", "Woof"), (world.Texts.Language, world.Texts.Get("YES"), world.Texts.Get("YES", "PETS")));
            world.Loop.Start(async () =>
            {
                await world.Loop.NextFrame();
                numberAfterAwait = $"{1.5}";
            });

            Assert.True(world.Texts.Switch("ES"));
            Assert.Equal("Sí 1,5", textAtSwitch);
            world.Play(0.1);
            Assert.Equal("1,5", numberAfterAwait);
        }
        using (var next = NewWorld("EN")) Assert.Equal(("ES", "ES"), (next.Texts.StoredLanguage, next.Texts.Language));
        using var forced = NewWorld("ES", forced: "EN");
        Assert.Equal(("ES", "EN"), (forced.Texts.StoredLanguage, forced.Texts.Language));
    }

    [Fact]
    public void A_missing_text_or_damaged_language_is_logged_and_changes_nothing()
    {
        using var world = NewWorld("ES");
        var logged = new List<string>();
        world.Log.Line += (_, text) => logged.Add(text);

        Assert.Equal(["NO", "NO"], [world.Texts.Get("NO"), world.Texts.Get("NO")]);
        Assert.Contains("NO", Assert.Single(logged));
        Assert.Equal("YES", world.Texts.Get("YES", "PETS"));

        Assert.False(world.Texts.Switch("DE"));
        Assert.False(world.Texts.Switch("FR"));
        Assert.Contains("FR.json", logged[^1]);
        Assert.Equal(("ES", "Sí"), (world.Texts.Language, world.Texts.Get("YES")));
    }

    private World NewWorld(string language, string forced = "") => new(new WorldOptions
    {
        ContentFolder = _content.FullName, DataFolder = _data.FullName, Language = language, ForcedLanguage = forced,
    });
}
