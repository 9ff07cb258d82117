using System.Globalization;
using System.Text;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// A field for one line of text. The first press selects the whole text, and the next one places the text cursor. Enter or a press outside submits
/// the text.
/// </summary>
public sealed class TextField : Component, IPointerDown, IFrame
{
    private const float BlinkSeconds = 0.5f;

    private string _text = "", _textBefore = "";

    /// <summary>Index of the character before which the text cursor stands.</summary>
    private int _caret;

    /// <summary>Whether the whole text is selected.</summary>
    private bool _isMarked;

    /// <summary>Game time at which the text cursor last moved.</summary>
    private double _caretMovedAt;

    /// <summary>Called with the submitted text, without spaces around it.</summary>
    public Action<string>? onSubmit;

    /// <summary>Called when the player stops editing, by <see cref="Submit"/> (before <see cref="onSubmit"/>) or <see cref="Cancel"/>.</summary>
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
            MoveTo(value.Length);
            Write();
        }
    }

    /// <summary>Starts editing, with the whole text selected.</summary>
    public void Edit()
    {
        if (IsEditing) return;
        IsEditing = true;
        _textBefore = _text;
        SelectAll();
        Write();
    }

    /// <summary>Stops editing and keeps the new text.</summary>
    public void Submit()
    {
        if (!IsEditing) return;
        End(_text.Trim());
        onSubmit?.Invoke(_text);
    }

    /// <summary>Stops editing and restores the old text.</summary>
    public void Cancel()
    {
        if (IsEditing) End(_textBefore);
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!IsEditing) Edit();
        else if (e.ClickCount == 2) SelectAll();
        else MoveTo(Label.CaretAt(Label.Object.Area!.FromScreen(e.Position).X));
    }

    public void OnFrame(float seconds)
    {
        if (!IsEditing) return;
        var input = World.Input;
        foreach (var letter in input.Typed.EnumerateRunes()) Type(letter);
        if (input.IsStep(Key.Backspace)) Erase(PreviousCaret, _caret);
        if (input.IsStep(Key.Delete)) Erase(_caret, NextCaret);
        if (input.IsStep(Key.Left)) MoveTo(_isMarked ? 0 : PreviousCaret);
        if (input.IsStep(Key.Right)) MoveTo(_isMarked ? _text.Length : NextCaret);
        if (input.WasPressed(Key.Home)) MoveTo(0);
        if (input.WasPressed(Key.End)) MoveTo(_text.Length);
        Write();
        if (input.WasPressed(Key.Enter) || input.WentDown && !IsUnderPointer) Submit();
    }

    protected override void OnDisabled() => Cancel();

    private bool IsUnderPointer => Object.Area is { } area && area.Rect.Contains(area.FromScreen(World.Input.Position));

    // The cursor never stands within a letter that consists of several characters.
    private int PreviousCaret => StringInfo.ParseCombiningCharacters(_text).LastOrDefault(start => start < _caret);
    private int NextCaret => _caret + StringInfo.GetNextTextElementLength(_text, _caret);

    private void Type(Rune letter)
    {
        var isTag = letter.Value == '<'; // A label would take it for the start of a colour or a picture.
        var isInvisible = Rune.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format;
        if (isTag || isInvisible) return;
        if (_isMarked) Erase(0, 0);
        if (new StringInfo(_text).LengthInTextElements >= MostLetters) return;
        _text = _text.Insert(_caret, $"{letter}");
        MoveTo(_caret + letter.Utf16SequenceLength);
    }

    /// <summary>Removes the characters between two positions, or the whole text if it is selected.</summary>
    private void Erase(int from, int to)
    {
        if (_isMarked)
        {
            from = 0;
            to = _text.Length;
        }
        _text = _text.Remove(from, to - from);
        MoveTo(from);
    }

    private void SelectAll()
    {
        _isMarked = _text != "";
        _caret = _text.Length;
    }

    private void MoveTo(int caret)
    {
        _caret = caret;
        _isMarked = false;
        _caretMovedAt = World.Clock.Time;
    }

    private void End(string text)
    {
        IsEditing = false;
        Text = text;
        onEnd?.Invoke();
    }

    private void Write()
    {
        // The cursor blinks, but is always visible just after it has moved.
        var isCaretVisible = (World.Clock.Time - _caretMovedAt) % (2 * BlinkSeconds) < BlinkSeconds;
        Label.Text = _text;
        Label.IsMarked = IsEditing && _isMarked;
        Label.Caret = IsEditing && !_isMarked && isCaretVisible ? _caret : -1;
    }
}
