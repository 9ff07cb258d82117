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
        base.Dispose();
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_line_is_handed_over_with_Enter_or_a_press_elsewhere()
    {
        var lines = new List<string>();
        var field = _ui.Field("Name", lines.Add).Size(300, 44);
        field.MostLetters = 8;
        field.Text = "Papu";
        Type("x");
        Assert.Equal("Papu", field.Text);

        Press(field);
        Erase();
        Type("a<b>\u200B\u0007");
        Assert.Equal("Papab>", field.Text);
        Type("🐕 and all");
        Assert.Equal("Papab>🐕 ", field.Text);
        Erase();
        Erase();
        World.Input.Press(Key.Enter);
        World.Step(0.02f);
        Assert.Equal(["Papab>"], lines);

        Press(field);
        Type("!");
        field.Cancel();
        Assert.Equal(("Papab>", false), (field.Text, field.IsEditing));

        Press(field);
        Type(" ");
        World.Input.Move(new Vector2(3, 3));
        World.Input.Press();
        World.Step(0.02f);
        Assert.Equal(["Papab>", "Papab>"], lines);
    }

    [Fact]
    public void A_hint_closes_with_the_next_press_and_when_its_list_scrolls()
    {
        var button = _ui.Button("Ask", "UI_YES", () => { });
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

    private void Press(Component thing)
    {
        World.Step(0.02f);
        World.Input.Move(thing.Object.Area!.ToScreen(thing.Object.Area.Rect.Center));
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

    private void Erase()
    {
        World.Input.Press(Key.Backspace);
        World.Step(0.02f);
        World.Input.Release(Key.Backspace);
    }

    private sealed class Owner : Component, IFrame
    {
        public MiradorInfoWidget Hint { get; set; } = null!;

        public void OnFrame(float seconds) => Hint.Tick(seconds);
    }
}
