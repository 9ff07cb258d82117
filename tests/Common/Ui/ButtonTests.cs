using System.Numerics;
using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.UI;

namespace Pax.Tests.Ui;

public sealed class ButtonTests : SceneTest
{
    private readonly FilteredInputModule _filter;
    private readonly Layout _ui;
    private int _clicks;

    public ButtonTests()
    {
        _filter = new FilteredInputModule(World);
        Scene.Add<Canvas>();
        _ui = new Layout(Scene);
    }

    public override void Dispose()
    {
        base.Dispose();
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_button_is_clicked_only_if_the_press_and_the_release_are_on_it()
    {
        var button = _ui.Button("Yes", "UI_YES", () => _clicks++);
        var sparks = button.Object.AddChild("Sparks").Add(new Particles { Burst = 5, PlaysWhenEnabled = false });
        button.OnClickedFx = sparks;
        Press(button);
        Assert.Equal((true, false), (button.IsPressedDown, sparks.IsPlaying));
        Release();
        Assert.Equal((1, true), (_clicks, sparks.IsPlaying));

        Press(button);
        MoveBy(200, 0);
        Release();
        Press(button);
        button.Object.ActiveSelf = false;
        Release();
        Assert.Equal(1, _clicks);

        // The button is shown again under a resting pointer.
        button.Object.ActiveSelf = true;
        Click(button);
        Assert.Equal((2, Finish.Bright), (_clicks, button.Background!.Finish));
        button.Interactable = false;
        Assert.Equal(Finish.Plain, button.Background.Finish);
        Click(button);
        Assert.Equal(2, _clicks);
    }

    /// <param name="trembles">Pixels that the pointer moves during the press.</param>
    [Theory]
    [InlineData(0.02f, 0.02f, 4, true)]
    [InlineData(0.98f, 0.5f, 4, true)]
    [InlineData(0.5f, 0.99f, 12, true)]
    [InlineData(0.5f, 0.5f, 60, true)]
    [InlineData(0.98f, 0.5f, 60, false)]
    public void A_button_pressed_near_its_edge_is_clicked_although_it_shrinks(float x, float y, float trembles, bool counts)
    {
        var card = _ui.Choice("Card", () => _clicks++).Size(200, 200);
        Step();
        World.Input.Move(card.Object.Area!.ToScreen(card.Object.Area.Rect.Min + card.Object.Area.Rect.Size * new Vector2(x, y)));
        Press();
        Step(0.2);
        MoveBy(trembles, 0);
        Step(0.1);
        Release();
        Assert.Equal(counts ? 1 : 0, _clicks);
    }

    [Fact]
    public void A_button_looks_pressed_until_its_release_even_if_its_state_changes()
    {
        var button = _ui.Button("Yes", "UI_YES", () => _clicks++);
        Press(button);
        button.Interactable = true;
        Assert.Equal(button.PressedSprite, button.Background!.Image);
        Release();
        Assert.Equal(button.EnabledSprite, button.Background.Image);

        button.Object.ActiveSelf = false;
        var card = _ui.Choice("Card", () => _clicks++, _ui.Icon("paw"));
        Step(1);
        Press(card);
        Step(1);
        var held = card.Background!.Color;
        card.SetColorBackground(Color.White);
        Step(1);
        Assert.Equal((held, false), (card.Background.Color, held == Color.White));
        Release();
        Step(1);
        Assert.Equal((2, Color.White), (_clicks, card.Background.Color));
    }

    [Fact]
    public void A_button_keeps_the_colour_that_its_click_has_set()
    {
        ChoiceCard card = null!;
        card = _ui.Choice("Card", () => card.SetColorBackground(Color.Black), _ui.Icon("paw"));
        Click(card);
        Step(1);
        Assert.Equal(Color.Black, card.Background!.Color);
    }

    [Fact]
    public void Only_buttons_that_the_click_filter_names_can_be_clicked()
    {
        var heard = 0;
        var unheard = 0;
        _filter.onTouchHandled = () => heard++;
        _filter.onTouchUnhandled = () => unheard++;
        var button = _ui.Button("Answer_1", "UI_YES", () => _clicks++);

        _filter.clickableObject = "answer_1";
        Click(button);
        Assert.Equal((0, 0, 1), (_clicks, heard, unheard));

        // The button shakes, and then stands straight again.
        Step(0.06);
        Assert.NotEqual(Quaternion.Identity, button.Object.LocalRotation);
        Step(1);
        Assert.Equal(Quaternion.Identity, button.Object.LocalRotation);

        foreach (var allowed in (string[])["Answer_1", "Answer_", "Answer_2", "Answer"])
        {
            _filter.clickableWithoutCallbackObjects = [allowed];
            Click(button);
        }
        Assert.Equal((2, 0, 3), (_clicks, heard, unheard));

        _filter.clickableObject = "Answer_1";
        Click(button);
        Assert.Equal((3, 1, 3), (_clicks, heard, unheard));

        World.Input.Move(new Vector2(5, 5));
        Press();
        Release();
        Assert.Equal((1, 4), (heard, unheard));
    }

    [Fact]
    public void A_press_on_a_button_in_a_list_drags_the_list_after_the_pointer_has_moved_half_an_inch()
    {
        var (list, rows) = ListOfButtons();
        rows[2].ShouldSendEventsService = new PaxButtonShouldSendEventsService(_filter);

        Press(rows[2]);
        MoveBy(40, 0);
        Release();
        Assert.Equal((1, 1f), (_clicks, list.Position.Y));

        Press(rows[2]);
        MoveBy(0, 30);
        MoveBy(0, 30);
        Release();
        Assert.Equal(1, _clicks);
        Assert.InRange(list.Position.Y, 0.5f, 0.99f);

        // The list doesn't move if a guide waits for a click on this button.
        _filter.clickableObject = "Row_2";
        list.Stop();
        var before = list.Position;
        Press(rows[2]);
        MoveBy(0, 30);
        MoveBy(0, 30);
        Release();
        Assert.Equal((1, before), (_clicks, list.Position));
    }

    /// <param name="isHidden">Whether the list is hidden during the drag. If not, the next press comes before the release was reported.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_button_can_be_clicked_after_a_drag_of_its_list_ended_without_a_release(bool isHidden)
    {
        var (list, rows) = ListOfButtons();
        Press(rows[2]);
        MoveBy(0, 60);
        Step(1);
        list.Object.ActiveSelf = !isHidden;
        if (!isHidden) Press();
        Release();
        list.Object.ActiveSelf = true;
        _clicks = 0;
        Click(rows[2]);
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void A_list_that_is_switched_off_cannot_be_dragged_by_its_buttons()
    {
        var (list, rows) = ListOfButtons();
        list.Enabled = false;
        Press(rows[2]);
        MoveBy(0, 60);
        Release();
        list.Enabled = true;
        Step(1);
        Assert.Equal(1, list.Position.Y);
    }

    [Fact]
    public void A_list_that_is_hidden_while_it_glides_stands_still_when_it_is_shown_again()
    {
        var (list, rows) = ListOfButtons();
        Press(rows[2]);
        MoveBy(0, 60);
        Release();
        Step();
        var place = list.Position;
        list.Object.ActiveSelf = false;
        Step();
        list.Object.ActiveSelf = true;
        Step(1);
        Assert.Equal(place, list.Position);
    }

    private (ScrollView List, ButtonBase[] Rows) ListOfButtons()
    {
        var rows = Enumerable.Range(0, 20).Select(i => _ui.Button($"Row_{i}", "UI_YES", () => _clicks++)).ToArray();
        var list = _ui.List("Rows", rows).Size(200, 300);
        Step();
        return (list, rows);
    }

    [Fact]
    public void A_coloured_button_keeps_the_white_that_its_click_has_set()
    {
        var button = _ui.Choice("Card", () => { });
        button.SetColorBackground(Color.Black);
        Step(1);
        button.onClick = () => button.SetColorBackground(Color.White);
        Click(button);
        Step(1);
        Assert.Equal(Color.White, button.Background!.Color);
    }

    [Fact]
    public void A_repeating_button_clicks_faster_and_faster_while_it_is_held()
    {
        var button = _ui.Step("More", 1, by => _clicks += by);
        Press(button);
        Assert.Equal(1, _clicks);
        Step(0.4);
        Assert.Equal(1, _clicks);
        Step(0.15);
        Assert.Equal(2, _clicks);
        Step(4);
        var before = _clicks;
        Assert.InRange(before, 25, 45);
        Step(1);
        Assert.InRange(_clicks - before, 16, 21);

        button.Interactable = false;
        Step(0.1);
        Assert.False(button.IsPressedDown);
    }

    [Fact]
    public void A_repeating_button_counts_a_tap_within_one_frame_but_not_a_second_tap_directly_after_it()
    {
        var button = _ui.Step("More", 1, by => _clicks += by);
        Tap();
        Tap();
        Assert.Equal((1, false), (_clicks, button.IsPressedDown));
        Step(0.25);
        Tap();
        Assert.Equal(2, _clicks);

        void Tap()
        {
            World.Input.Move(Middle(button));
            World.Input.Press();
            World.Input.Release();
            Step();
        }
    }

    [Fact]
    public void A_held_button_stops_repeating_even_if_the_click_filter_blocks_its_release()
    {
        var button = _ui.Step("More", 1, by => _clicks += by);
        Press(button);
        _filter.Lock();
        Release();
        _filter.Unlock();
        Step(1);
        Assert.Equal((1, false), (_clicks, button.IsPressedDown));
    }

    [Fact]
    public void One_tab_is_selected_and_the_others_ignore_clicks_just_after_a_selection()
    {
        var opened = new List<int>();
        TabButton[] tabs = [_ui.Tab("First", "UI_YES"), _ui.Tab("Second", "UI_NO"), _ui.Tab("Third", "UI_FREE")];
        var group = _ui.Tabs(opened.Add, tabs).Size(400, 50);
        Step(0.5);

        Click(tabs[1]);
        Click(tabs[2]);
        Step(0.3);
        Assert.Equal([1], opened);
        Assert.Equal([false, true, false], tabs.Select(tab => tab.IsSelected));

        // Moving over a tab doesn't select it, but leaving it while it is pressed does.
        World.Input.Move(Middle(tabs[2]));
        Step();
        MoveBy(0, 200);
        Assert.Equal([1], opened);
        Press(tabs[2]);
        MoveBy(0, 200);
        Release();
        Step(0.5);
        Assert.Equal([1, 2], opened);

        group.Select(0);
        group.Select(1);
        group.Select(5);
        Step(0.5);
        Assert.Equal([false, true, false], tabs.Select(tab => tab.IsSelected));

        tabs[0].Interactable = false;
        Click(tabs[2]);
        Step(0.5);
        Click(tabs[0]);
        Assert.Equal((2, false), (group.SelectedTabButtonIndex, tabs[0].Interactable));
    }

    [Fact]
    public void All_listeners_of_a_button_are_called_after_a_click_even_if_the_first_one_throws()
    {
        var button = _ui.Button("Ask", "UI_YES", () => throw new InvalidOperationException());
        button.onClick += () => _clicks++;
        Click(button);
        Assert.Equal(1, _clicks);
        Assert.Single(Errors);
        Errors.Clear();
    }

    [Fact]
    public void A_price_button_plays_a_sound_or_calls_a_callback_instead_of_selling_if_the_player_cannot_pay()
    {
        var refused = 0;
        var button = _ui.Price("Buy", () => _clicks++);
        button.SoundService = new SoundService(Scene.Add<SoundSource>());
        Click(button);
        button.CanPay = false;
        Click(button);
        Assert.Equal([Sounds.Click, Sounds.TooDear], World.Sound.Playing.Select(voice => voice.Clip.Name));
        button.onRefused = () => refused++;
        Click(button);
        Assert.Equal((1, 1, 2), (_clicks, refused, World.Sound.Playing.Count()));
    }

    [Theory]
    [InlineData("coins come in", 1, 0)]
    [InlineData("coins come in while it rests", 0, 0)]
    [InlineData("it becomes another offer", 0, 0)]
    [InlineData("the list is pulled", 0, 0)]
    [InlineData("", 0, 1)]
    public void A_price_button_can_be_clicked_if_the_player_gets_enough_coins_during_the_press(string meanwhile, int clicks, int refusals)
    {
        var refused = 0;
        var button = _ui.Price("Buy", () => _clicks++);
        button.CanPay = false;
        button.onRefused = () => refused++;
        button.Object.Parent!.Add<ScrollView>();
        if (meanwhile == "coins come in while it rests") button.IgnorePresses();
        Press(button);
        if (meanwhile.StartsWith("coins")) button.CanPay = true;
        if (meanwhile == "it becomes another offer")
        {
            button.IgnorePresses();
            button.CanPay = true;
        }
        if (meanwhile == "the list is pulled") MoveBy(50, 0);
        Release();
        Assert.Equal((clicks, refusals), (_clicks, refused));
    }

    private void Click(Component button)
    {
        Press(button);
        Release();
    }

    private void Press(Component button)
    {
        World.Input.Move(Middle(button));
        Press();
    }

    private void Press()
    {
        World.Input.Press();
        Step();
    }

    private void Release()
    {
        World.Input.Release();
        Step();
    }

    private void MoveBy(float x, float y)
    {
        World.Input.Move(World.Input.Position + new Vector2(x, y));
        Step();
    }

    private void Step(double seconds = 0.02) => World.Play(seconds, 0.02f);

    private static Vector2 Middle(Component part) => part.Object.Area!.ToScreen(part.Object.Area.Rect.Center);
}
