using System.Globalization;
using System.Text;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// Takes one line that the player types. A press on it marks the old line, which goes with the first letter; another one puts the
/// caret there. Enter or a press elsewhere hands the line over, Escape brings the old one back.
/// </summary>
public sealed class TextField : Component, IPointerDown, IFrame
{
    private const float BlinkSeconds = 0.5f;

    private string _text = "", _before = "";
    private int _caret;
    private bool _isMarked;
    private double _moved;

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
            MoveTo(value.Length);
            Write();
        }
    }

    public void Edit()
    {
        if (IsEditing) return;
        IsEditing = true;
        _before = _text;
        Mark();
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

    public void OnPointerDown(PointerEvent e)
    {
        if (!IsEditing) Edit();
        else if (e.ClickCount == 2) Mark();
        else MoveTo(Label.CaretAt(Label.Object.Area!.FromScreen(e.Position).X));
    }

    public void OnFrame(float seconds)
    {
        if (!IsEditing) return;
        var input = World.Input;
        foreach (var letter in input.Typed.EnumerateRunes()) Type(letter);
        if (input.IsStep(Key.Backspace)) Erase(LetterBefore, _caret);
        if (input.IsStep(Key.Delete)) Erase(_caret, LetterBehind);
        if (input.IsStep(Key.Left)) MoveTo(_isMarked ? 0 : LetterBefore);
        if (input.IsStep(Key.Right)) MoveTo(_isMarked ? _text.Length : LetterBehind);
        if (input.WasPressed(Key.Home)) MoveTo(0);
        if (input.WasPressed(Key.End)) MoveTo(_text.Length);
        Write();
        if (input.WasPressed(Key.Enter) || input.WentDown && !IsUnderPointer) Submit();
    }

    /// <summary>Who goes away in the middle of a line hasn't said it.</summary>
    protected override void OnDisabled() => Cancel();

    private bool IsUnderPointer => Object.Area is { } area && area.Rect.Contains(area.FromScreen(World.Input.Position));

    /// <summary>One that is made of several characters is never taken apart.</summary>
    private int LetterBefore => StringInfo.ParseCombiningCharacters(_text).LastOrDefault(start => start < _caret);
    private int LetterBehind => _caret + StringInfo.GetNextTextElementLength(_text, _caret);

    /// <summary>What a label would take for a colour or a picture, and what nobody sees, is never typed.</summary>
    private void Type(Rune letter)
    {
        if (letter.Value == '<' || Rune.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format) return;
        if (_isMarked) Erase(0, 0);
        if (new StringInfo(_text).LengthInTextElements >= MostLetters) return;
        _text = _text.Insert(_caret, $"{letter}");
        MoveTo(_caret + letter.Utf16SequenceLength);
    }

    /// <summary>What is marked goes as a whole.</summary>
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

    private void Mark()
    {
        _isMarked = _text != "";
        _caret = _text.Length;
    }

    /// <summary>The caret is seen wherever it has just come to.</summary>
    private void MoveTo(int character)
    {
        _caret = character;
        _isMarked = false;
        _moved = World.Clock.Time;
    }

    private void End(string text)
    {
        IsEditing = false;
        Text = text;
        onEnd?.Invoke();
    }

    private void Write()
    {
        var isLit = (World.Clock.Time - _moved) % (2 * BlinkSeconds) < BlinkSeconds;
        Label.Text = _text;
        Label.IsMarked = IsEditing && _isMarked;
        Label.Caret = IsEditing && !_isMarked && isLit ? _caret : -1;
    }
}
