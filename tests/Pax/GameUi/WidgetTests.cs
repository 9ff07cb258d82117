using System.Numerics;
using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Pax.Tests.GameUi;

public sealed class WidgetTests : SceneTest
{
    private readonly Layout _ui;

    public WidgetTests()
    {
        Scene.Add<Canvas>();
        _ui = new Layout(Scene);
    }

    [Theory]
    [InlineData(3, -200, 1)]
    [InlineData(3, -100, 0)]
    [InlineData(3, 200, 0)]
    [InlineData(1, -200, 0)]
    [InlineData(3, -200, 0, true)]
    [InlineData(3, -100, 0, false, 3)]
    public void A_long_swipe_or_the_wheel_turns_to_the_next_page_but_a_short_swipe_does_not(
        int pages, float swipe, int expected, bool centersNearest = false, int fineness = 1)
    {
        World.Screen.Width = 540 * fineness;
        World.Screen.Height = 960 * fineness;
        var list = _ui.Pagination("Families", 100);
        list.CentersNearElement = centersNearest;
        list.Object.Area!.Stretch();
        for (var i = 0; i < pages; i++) Layout.Put(list.Content, _ui.Panel().Size(540, 90));
        list.Refresh(0);
        World.Play(0.1);

        var shown = list.ScrollRect.Object.Area!;
        World.Input.Move(shown.ToScreen(shown.Rect.Center) with { X = 300 * fineness });
        World.Input.Press();
        World.Play(0.05);
        World.Input.Move(World.Input.Position + new Vector2(swipe * fineness, 0));
        World.Play(0.05);
        World.Input.Release();
        World.Play(0.5);
        Assert.Equal(expected, list.CurrentIndex);
        Assert.Equal(pages > 1 ? expected / (pages - 1f) : 0, list.ScrollRect.Position.X, 0.01f);

        World.Input.Turn(-1);
        World.Play(0.5);
        expected = Math.Min(expected + 1, pages - 1);
        Assert.Equal(expected, list.CurrentIndex);
        Assert.Equal(pages > 1 ? expected / (pages - 1f) : 0, list.ScrollRect.Position.X, 0.01f);
    }

    [Fact]
    public void Pages_that_are_refreshed_during_a_swipe_stay_where_the_player_has_dragged_them()
    {
        var list = _ui.Pagination("Families", 100);
        list.Object.Area!.Stretch();
        for (var i = 0; i < 3; i++) Layout.Put(list.Content, _ui.Panel().Size(540, 90));
        list.Refresh(0);
        World.Play(0.1);
        var shown = list.ScrollRect.Object.Area!;
        World.Input.Move(shown.ToScreen(shown.Rect.Center));
        World.Input.Press();
        World.Play(0.05);
        World.Input.Move(World.Input.Position + new Vector2(-100, 0));
        World.Play(0.05);
        var place = list.ScrollRect.Position.X;
        Assert.True(place > 0);
        list.Refresh(0);
        Assert.Equal(place, list.ScrollRect.Position.X);
    }

    [Fact]
    public void A_list_scrolls_to_a_given_element_until_the_player_turns_the_wheel()
    {
        var list = _ui.List("Rooms").Size(400, 200).At(Points.Middle, Points.Middle);
        var rows = Enumerable.Range(0, 10).Select(_ => _ui.Panel().High(44)).ToArray();
        Layout.Put(list.Content!, rows[..3]);
        World.Play(0.1);
        list.ScrollToCenter(rows[2].Object.Area!);
        Assert.Equal(1, list.Position.Y);

        Layout.Put(list.Content!, rows[3..]);
        World.Play(0.1);
        list.ScrollToCenter(rows[5].Object.Area!);
        Assert.Equal(Middle(list.Object.Area!), Middle(rows[5].Object.Area!), 1f);
        list.ScrollToTop(rows[9].Object.Area!, 0.2f);
        World.Play(0.3);
        Assert.Equal(0, list.Position.Y, 0.01f);

        // The player's wheel ends the automatic scrolling.
        World.Input.Move(list.Object.Area!.ToScreen(list.Object.Area.Rect.Center));
        list.SmoothScrollToCenter(rows[1].Object.Area!, 1);
        World.Play(0.5);
        World.Input.Turn(-20);
        World.Play(1);
        Assert.Equal(0, list.Position.Y, 0.01f);

        static float Middle(Area area) => area.ToScreen(area.Rect.Center).Y;
    }

    [Fact]
    public void A_menu_page_opens_and_can_be_clicked_even_if_all_its_own_methods_for_showing_and_hiding_throw()
    {
        var page = _ui.Page<OddPage>();
        page.Hide();
        World.Play(1);
        Assert.False(page.IsVisible);
        page.Show();
        World.Play(1);
        var group = page.Object.Get<Group>()!;
        Assert.Equal((true, 1, true, 5), (page.IsVisible, group.Alpha, group.IsInteractable, Errors.Count));
    }

    private sealed class OddPage : SubMenu
    {
        public override void Refresh() => throw new InvalidOperationException();
        protected override void PreShow() => throw new InvalidOperationException();
        protected override void PostShow() => throw new InvalidOperationException();
        protected override void PreHide() => throw new InvalidOperationException();
        protected override void PostHide() => throw new InvalidOperationException();
    }

    /// <summary>A list that gets shorter keeps its unused parts for later.</summary>
    [Fact]
    public void A_list_that_is_filled_again_reuses_its_own_rows_but_never_those_of_another_list()
    {
        var made = 0;
        var guests = List();
        var families = List();
        Show(guests, "Cookie", "Papu", "Luna");
        Show(families, "Marsh");
        Show(guests, "Nina");
        Assert.Equal("Nina Marsh", Seen());
        Show(guests, "Nina", "Otto", "Kiwi", "Momo");
        Assert.Equal(("Nina Otto Kiwi Momo Marsh", 5), (Seen(), made));
        Show(guests);
        Assert.Equal("Marsh", Seen());

        Repeated<Label> List() => new(_ui.Column(), (ui, place) =>
        {
            made++;
            return ui.Label($"Row_{place}");
        });
        void Show(Repeated<Label> list, params string[] names) => list.Show(names, (row, name) => row.Text = name);
        string Seen() => string.Join(' ', Scene.GetAllBelow<Label>().Select(row => row.Text));
    }

    [Fact]
    public void A_label_can_show_a_localized_text_again_after_another_text_has_replaced_it()
    {
        var label = _ui.Label("Place");
        label.Localize("UI_SHELTER_PLACE_FREE");
        label.Text = "Having a snack";
        label.Localize("UI_SHELTER_PLACE_FREE");
        Assert.Equal("Free place", label.Text);
    }

    [Theory]
    [InlineData(1234.5f, 2, "1,234.5")]
    [InlineData(12, 2, "12")]
    [InlineData(1.005f, 2, "1.01")]
    [InlineData(99.999f, 0, "100")]
    public void Optional_decimals_are_left_out_if_they_are_zero(float value, int decimals, string text) =>
        Assert.Equal(text, value.ToDotSeparatedOptionalDecimals(decimals));

    [Theory]
    [InlineData(0.3f, "30 %")]
    [InlineData(0.013f, "1.3 %")]
    [InlineData(0.0405f, "4.1 %")]
    [InlineData(0.9996f, "100 %")]
    [InlineData(-0.105f, "-10.5 %")]
    public void A_percentage_has_one_decimal_unless_that_is_zero(float share, string text) => Assert.Equal(text, share.ToPercent());
}
