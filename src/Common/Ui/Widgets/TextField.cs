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

    private bool _isAllSelected;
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
            MoveCaretTo(value.Length);
            RefreshLabel();
        }
    }

    /// <summary>Starts editing, with the whole text selected.</summary>
    public void Edit()
    {
        if (IsEditing) return;
        IsEditing = true;
        World.Input.EditedField = this;
        _textBefore = _text;
        SelectAll();
        RefreshLabel();
    }

    /// <summary>Stops editing, keeps the new text without spaces around it, and calls <see cref="onSubmit"/>.</summary>
    public void Submit()
    {
        if (!IsEditing) return;
        StopEditing(_text.Trim());
        onSubmit?.Invoke(_text);
    }

    /// <summary>Stops editing and restores the old text.</summary>
    public void Cancel()
    {
        if (IsEditing) StopEditing(_textBefore);
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!IsEditing) Edit();
        else if (e.ClickCount == 2) SelectAll();
        else MoveCaretTo(Label.CaretAt(Label.Object.Area!.FromScreen(e.Position).X));
    }

    public void OnFrame(float seconds)
    {
        if (!IsEditing) return;
        var input = World.Input;
        foreach (var letter in input.Typed.EnumerateRunes()) Insert(letter);
        if (input.IsStep(Key.Backspace)) EraseSelectionOr(PreviousCaret, _caret);
        if (input.IsStep(Key.Delete)) EraseSelectionOr(_caret, NextCaret);
        if (input.IsStep(Key.Left)) MoveCaretTo(_isAllSelected ? 0 : PreviousCaret);
        if (input.IsStep(Key.Right)) MoveCaretTo(_isAllSelected ? _text.Length : NextCaret);
        if (input.WasPressed(Key.Home)) MoveCaretTo(0);
        if (input.WasPressed(Key.End)) MoveCaretTo(_text.Length);
        RefreshLabel();
        if (input.WasPressed(Key.Enter) || input.WentDown && !IsUnderPointer) Submit();
    }

    protected override void OnDisabled() => Cancel();

    private bool IsUnderPointer => Object.Area is { } area && area.Rect.Contains(area.FromScreen(World.Input.Position));

    // Places of the text cursor one letter before and after the current one. A letter can consist of several characters.
    private int PreviousCaret => StringInfo.ParseCombiningCharacters(_text).LastOrDefault(start => start < _caret);
    private int NextCaret => _caret + StringInfo.GetNextTextElementLength(_text, _caret);

    private void Insert(Rune letter)
    {
        var isTag = letter.Value == '<'; // A label would take it for the start of a colour or a picture.
        var isInvisible = Rune.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format;
        if (isTag || isInvisible) return;
        if (_isAllSelected) EraseAll();
        if (new StringInfo(_text).LengthInTextElements >= MostLetters) return;
        _text = _text.Insert(_caret, $"{letter}");
        MoveCaretTo(_caret + letter.Utf16SequenceLength);
    }

    private void EraseSelectionOr(int from, int to)
    {
        if (_isAllSelected)
        {
            EraseAll();
            return;
        }
        _text = _text.Remove(from, to - from);
        MoveCaretTo(from);
    }

    private void EraseAll()
    {
        _text = "";
        MoveCaretTo(0);
    }

    private void SelectAll()
    {
        _isAllSelected = _text != "";
        _caret = _text.Length;
    }

    private void MoveCaretTo(int caret)
    {
        _caret = caret;
        _isAllSelected = false;
        _caretMovedAt = World.Clock.Time;
    }

    private void StopEditing(string text)
    {
        IsEditing = false;
        if (World.Input.EditedField == this) World.Input.EditedField = null; // The player may have pressed another field already.
        Text = text;
        onEnd?.Invoke();
    }

    private void RefreshLabel()
    {
        // The cursor blinks, but is always visible just after it has moved.
        var isCaretVisible = (World.Clock.Time - _caretMovedAt) % (2 * BlinkSeconds) < BlinkSeconds;
        Label.Text = _text;
        Label.IsMarked = IsEditing && _isAllSelected;
        Label.Caret = IsEditing && !_isAllSelected && isCaretVisible ? _caret : -1;
    }
}
