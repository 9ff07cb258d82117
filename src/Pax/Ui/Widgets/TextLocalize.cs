using Pax.Engine;

namespace Torvane.UI;

/// <summary>Fills the label beside it with a text of the player's language, and follows a change of language at once.</summary>
public sealed class TextLocalize : Component
{
    private string _lastLanguageCode = "";

    public string key = "";

    /// <summary>Empty for the default one.</summary>
    public string sheet = "";

    public void Localize()
    {
        var texts = World.Texts;
        if (Object.Get<Label>() is { } label)
            label.Text = key == "" ? "" : texts.Get(key, sheet == "" ? Texts.DefaultSheet : sheet);
        _lastLanguageCode = texts.Language;
    }

    protected override void OnEnabled()
    {
        World.Texts.Switched += Localize;
        if (_lastLanguageCode != World.Texts.Language) Localize();
    }

    protected override void OnDisabled() => World.Texts.Switched -= Localize;
}
