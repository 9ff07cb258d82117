/*
 * Drives text fields and a hint widget with simulated mouse and keyboard input and checks what
 * they show, mark and submit. The constructor creates a canvas and the layout that builds the
 * widgets. The tests then act through the Press and Type helpers, which step the world by 0.02 s
 * so that input is handled before the next assertion. Errors that a test leaves behind make it
 * fail in Dispose.
 */
using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Pax.Tests.Ui;

public sealed class FieldTests : SceneTest
{
    private readonly Layout _ui;

    public FieldTests()
    {
        Scene.Add<Canvas>();
        _ui = new Layout(Scene);
    }

    public override void Dispose()
    {
        // The scene is torn down first because a failed assertion throws and would skip the
        // clean-up.
        base.Dispose();
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_text_field_submits_its_line_with_Enter_or_a_press_outside()
    {
        var lines = new List<string>();
        var field = _ui.Field("Name", lines.Add).Size(300, 44);
        field.MostLetters = 8;
        field.Text = "Papu";
        // Nobody has pressed the field yet, so this letter must get lost.
        Type("x");
        Assert.Equal("Papu", field.Text);

        Press(field);
        Press(Key.End, Key.Backspace);
        // End drops the selection and Backspace leaves "Pap". Of the typed characters, "<", the
        // zero-width space and the control character are dropped, which gives six letters.
        Type("a<b>\u200B\u0007");
        Assert.Equal("Papab>", field.Text);
        // Two of the eight letters are left. The dog counts as one although it takes two UTF-16
        // units, so the dog and the space fit and "and all" is cut off.
        Type("🐕 and all");
        Assert.Equal("Papab>🐕 ", field.Text);
        Press(Key.Backspace, Key.Backspace, Key.Enter);
        Assert.Equal(["Papab>"], lines);

        Press(field);
        Type("!");
        // Cancel restores the text from before the press and submits nothing: the list checked
        // below holds just one more line, from the press outside.
        field.Cancel();
        Assert.Equal(("Papab>", false), (field.Text, field.IsEditing));

        Press(field);
        Press(Key.End);
        // The space at the end is missing from the submitted line, and the line is submitted
        // though it equals the previous one.
        Type(" ");
        World.Input.Move(new Vector2(3, 3));
        World.Input.Press();
        World.Step(0.02f);
        Assert.Equal(["Papab>", "Papab>"], lines);
    }

    /// <param name="line">The text after the player has selected "Papu", pressed these keys and typed "ño".</param>
    [Theory]
    [InlineData("ño")]
    [InlineData("ño", Key.Backspace)]
    [InlineData("ño", Key.Delete)]
    [InlineData("ñoPapu", Key.Left)]
    [InlineData("Papuño", Key.Right)]
    [InlineData("Papño", Key.Right, Key.Backspace)]
    [InlineData("Pañou", Key.Right, Key.Left, Key.Backspace)]
    [InlineData("Pñopu", Key.Home, Key.Right, Key.Delete)]
    [InlineData("ñoPapu", Key.Left, Key.Left, Key.Backspace)]
    [InlineData("Papuño", Key.End, Key.Right, Key.Delete)]
    public void Typing_replaces_the_selected_line_unless_a_key_has_moved_the_cursor(string line, params Key[] keys)
    {
        var field = Write("Papu");
        Press(field);
        Assert.True(field.Label.IsMarked);
        // Left and Right first collapse the selection to its start or end. Right, Left, Backspace
        // thus goes from 4 to 3 and removes the second "p", so "ño" lands at 2: "Pañou".
        Press(keys);
        Type("ño");
        Assert.Equal((line, false), (field.Text, field.Label.IsMarked));
    }

    [Fact]
    public void A_second_press_on_a_text_field_places_the_cursor_and_a_double_click_selects_the_whole_line()
    {
        var field = Write("🐕 Papu");
        Press(field);
        Press(field);
        Assert.True(field.Label.IsMarked);
        // The pause keeps the next press from counting as the second half of a double click.
        World.Play(1);
        Press(field, x: 14);
        Assert.Equal((false, 0), (field.Label.IsMarked, field.Label.Caret));
        // This is a single long frame, unlike Play(1) above, so the click interval has to be
        // measured in time and not in frames.
        World.Step(1);
        Press(field, x: 14);
        Assert.False(field.Label.IsMarked, "Two clicks with a frame of a second between them count as a double click");
        World.Play(1);
        Press(field, x: 150);
        // The press to the right of the text puts the cursor behind its sixth letter. Five steps
        // left reach position 1, where one Backspace removes the whole dog.
        Press(Key.Left, Key.Left, Key.Left, Key.Left, Key.Left, Key.Backspace);
        Assert.Equal(" Papu", field.Text);
    }

    [Fact]
    public void The_player_can_type_into_the_text_field_that_he_has_pressed_last()
    {
        var first = Write("Papu");
        var second = Write("Magda").At(Points.Foot, Points.Foot);
        Press(first);
        Press(second);
        Assert.Equal((false, true), (first.IsEditing, second.IsEditing));
        Assert.Same(second, World.Input.EditedField);
        Press(Key.Enter);
        Assert.Null(World.Input.EditedField);
    }

    [Fact]
    public void A_hint_closes_at_the_next_click_and_when_its_list_scrolls()
    {
        var button = _ui.Button("Ask", "UI_YES", () => { });
        // The row is 900 high in a list of 300, so there is something to scroll.
        var list = _ui.List("List", button, _ui.Row().High(900)).Size(300, 300);
        var hint = _ui.Info();
        hint.Initialize();
        Scene.Add<Owner>(owner => owner.Hint = hint);

        Ask("What it is");
        World.Play(0.4);
        Assert.Equal((true, "What it is", 1f), (hint.IsOpen, hint.Description.Text, hint.Object.Get<Group>()!.Alpha));
        Assert.InRange(hint.Object.Area!.ToScreen(hint.Object.Area.Rect.Min).X, 0, World.Screen.Width);
        World.Input.Press();
        World.Play(0.02);
        World.Input.Release();
        World.Play(0.4);
        Assert.Equal((false, false), (hint.IsOpen, hint.Object.ActiveSelf));

        Ask("Again");
        // A second request from the same button closes the hint again.
        Ask("Again");
        Assert.False(hint.IsOpen);

        Ask("Once more");
        list.Position = list.Position with { Y = 0.5f };
        Assert.False(hint.IsOpen);

        void Ask(string text)
        {
            World.Input.Release();
            hint.Toggle(text, button.Object);
            World.Play(0.02);
        }
    }

    private TextField Write(string line)
    {
        var field = _ui.Field("Name", _ => { }).Size(300, 44);
        field.Text = line;
        return field;
    }

    /// <param name="x">Units from the left edge of the part.</param>
    private void Press(Component thing, float x = 150)
    {
        // A call takes three frames, with press and release in different ones. Two calls in a row
        // press 0.06 s apart, which counts as a double click.
        World.Step(0.02f);
        var box = thing.Object.Area!.Rect;
        World.Input.Move(thing.Object.Area.ToScreen(new Vector2(box.X + x, box.Center.Y)));
        World.Input.Press();
        World.Step(0.02f);
        World.Input.Release();
        World.Step(0.02f);
    }

    private void Type(string text)
    {
        World.Input.Type(text);
        World.Step(0.02f);
    }

    private void Press(params Key[] keys)
    {
        foreach (var key in keys)
        {
            World.Input.Press(key);
            World.Step(0.02f);
            World.Input.Release(key);
        }
    }

    /// <summary>Ticks the hint in each frame, as its menu does in the game.</summary>
    private sealed class Owner : Component, IFrame
    {
        public MiradorInfoWidget Hint { get; set; } = null!;

        public void OnFrame(float seconds) => Hint.Tick(seconds);
    }
}
