using System.Globalization;
using System.Text;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// Takes one line that the player types. A press on it begins; Enter or a press elsewhere hands the line over, Escape brings the
/// old one back.
/// </summary>
public sealed class TextField : Component, IPointerDown, IFrame
{
    private const float BlinkSeconds = 0.5f;

    private string _text = "", _before = "";
    private (string Text, bool HasCaret) _written = ("", false);
    private double _begun;

    /// <summary>The line as it was handed over, without spaces around it.</summary>
    public Action<string>? onSubmit;

    /// <summary>It is no longer typed in, whatever became of the line.</summary>
    public Action? onEnd;

    public Label Label { get; set; } = null!;
    public int MostLetters { get; set; } = 16;
    public bool IsEditing { get; private set; }

    public string Text
    {
        get => _text;
        set
        {
            _text = value;
            Write();
        }
    }

    public void Edit()
    {
        if (IsEditing) return;
        (IsEditing, _before, _begun) = (true, _text, World.Clock.Time);
        Write();
    }

    public void Submit()
    {
        if (!IsEditing) return;
        End(_text.Trim());
        onSubmit?.Invoke(_text);
    }

    public void Cancel()
    {
        if (IsEditing) End(_before);
    }

    public void OnPointerDown(PointerEvent e) => Edit();

    public void OnFrame(float seconds)
    {
        if (!IsEditing) return;
        foreach (var letter in World.Input.Typed.EnumerateRunes()) Type(letter);
        if (World.Input.IsStep(Key.Backspace) && _text != "") _text = _text[..^LastLetter.Length];
        Write();
        if (World.Input.WasPressed(Key.Enter) || World.Input.WentDown && !IsUnderPointer) Submit();
    }

    /// <summary>Who goes away in the middle of a line hasn't said it.</summary>
    protected override void OnDisabled() => Cancel();

    private bool IsUnderPointer => Object.Area is { } area && area.Rect.Contains(area.FromScreen(World.Input.Position));
    private string LastLetter => StringInfo.GetNextTextElement(_text, StringInfo.ParseCombiningCharacters(_text)[^1]);

    /// <summary>What a label would take for a colour or a picture, and what nobody sees, is never typed.</summary>
    private void Type(Rune letter)
    {
        if (letter.Value == '<' || Rune.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format) return;
        if (new StringInfo(_text).LengthInTextElements < MostLetters) _text += letter;
    }

    private void End(string text)
    {
        IsEditing = false;
        Text = text;
        onEnd?.Invoke();
    }

    /// <summary>With a caret that blinks while it is typed in.</summary>
    private void Write()
    {
        var hasCaret = IsEditing && (World.Clock.Time - _begun) % (2 * BlinkSeconds) < BlinkSeconds;
        if (_written == (_text, hasCaret)) return;
        _written = (_text, hasCaret);
        Label.Text = hasCaret ? $"{_text}|" : _text;
    }
}
