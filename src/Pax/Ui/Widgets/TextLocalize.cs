using Pax.Engine;

namespace Torvane.UI;

/// <summary>Fills the label beside it with a text of the player's language, and follows a change of language at once.</summary>
public sealed class TextLocalize : Component
{
    private string _lastLanguageCode = "", _written = "";

    public string key = "";

    /// <summary>Empty for the default one.</summary>
    public string sheet = "";

    /// <summary>They fill the gaps of a text like "Level {0}".</summary>
    public object[] arguments = [];

    /// <summary>False once somebody has written something else over it, or the language has changed while it was hidden.</summary>
    public bool IsSeen => Object.Get<Label>()?.Text == _written && _lastLanguageCode == World.Texts.Language;

    public void Localize()
    {
        var texts = World.Texts;
        if (Object.Get<Label>() is { } label)
        {
            var text = key == "" ? "" : texts.Get(key, sheet == "" ? Texts.DefaultSheet : sheet);
            label.Text = _written = arguments.Length == 0 ? text : string.Format(text, arguments);
        }
        _lastLanguageCode = texts.Language;
    }

    protected override void OnEnabled()
    {
        World.Texts.Switched += Localize;
        if (_lastLanguageCode != World.Texts.Language) Localize();
    }

    protected override void OnDisabled() => World.Texts.Switched -= Localize;
}

public static class LocalizedLabels
{
    /// <summary>Another text, or other numbers in it.</summary>
    public static void Localize(this Label label, string key, string sheet = "", params object[] arguments)
    {
        var text = label.Object.Need<TextLocalize>();
        if (text.IsSeen && text.key == key && text.sheet == sheet && text.arguments.SequenceEqual(arguments)) return;
        text.key = key;
        text.sheet = sheet;
        text.arguments = arguments;
        text.Localize();
    }
}
