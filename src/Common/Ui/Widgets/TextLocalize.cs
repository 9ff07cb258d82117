using Pax.Engine;

namespace Torvane.UI;

/// <summary>Writes a text in the player's language into the label of the same object, again whenever the language changes.</summary>
public sealed class TextLocalize : Component
{
    private string _lastLanguageCode = "", _written = "";

    public string key = "";

    /// <summary>Name of the collection of texts that contains the key. Empty for the default one.</summary>
    public string sheet = "";

    /// <summary>Values for the placeholders of the text, as in "Level {0}".</summary>
    public object[] arguments = [];

    /// <summary>Whether the label still shows what this component has written, in the current language.</summary>
    public bool IsLabelUnchanged => Object.Get<Label>()?.Text == _written && _lastLanguageCode == World.Texts.Language;

    /// <summary>Writes the text into the label. Call this after changing <see cref="key"/>, <see cref="sheet"/> or <see cref="arguments"/>.</summary>
    public void Localize()
    {
        var texts = World.Texts;
        if (Object.Get<Label>() is { } label)
        {
            var text = key == "" ? "" : texts.Get(key, sheet == "" ? Texts.DefaultSheet : sheet);
            _written = arguments.Length == 0 ? text : string.Format(text, arguments);
            label.Text = _written;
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
    /// <summary>Shows the text of this key in the label, in the player's language. Does nothing if the label shows it already.</summary>
    public static void Localize(this Label label, string key, string sheet = "", params object[] arguments)
    {
        var text = label.Object.Need<TextLocalize>();
        if (text.IsLabelUnchanged && text.key == key && text.sheet == sheet && text.arguments.SequenceEqual(arguments)) return;
        text.key = key;
        text.sheet = sheet;
        text.arguments = arguments;
        text.Localize();
    }
}
