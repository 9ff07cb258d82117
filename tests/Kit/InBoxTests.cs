using Pax.Engine;
using Torvane.Core;

namespace Pax.Tests.Kit;

public class InBoxTests
{
    private sealed class French : ITexts
    {
        public string Language => "FR";
        public string Get(string key, string sheet) => $"{key} of {sheet}";
    }

    [Fact]
    public void An_inbox_message_is_shown_in_the_players_language_or_else_in_English()
    {
        using var world = new World();
        var errors = 0;
        world.Log.Line += (_, _) => errors++;
        string Read(TextType text) => text.GetText(new French(), world.Log);

        Assert.Equal("HELLO of MESSAGES", Read(new TextType { translate = true, key = "HELLO" }));
        Assert.Equal("HELLO of UI", Read(new TextType { translate = true, key = "UI/HELLO" }));
        Assert.Equal("salut", Read(new TextType { translations = { ["EN"] = "hi", ["FR"] = "salut" } }));
        Assert.Equal("hi", Read(new TextType { translations = { ["EN"] = "hi" } }));
        Assert.Equal(0, errors);
        Assert.Equal("", Read(new TextType { translate = true }));
        Assert.Equal(1, errors);
    }
}
