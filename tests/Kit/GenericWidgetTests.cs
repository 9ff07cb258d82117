using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;
using Torvane.Pax.Game.UI.Widgets;
using Torvane.UI;

namespace Pax.Tests.Kit;

public sealed class GenericWidgetTests : SceneTest
{
    [Fact]
    public void An_alert_message_that_is_shown_twice_enlarges_its_parent_only_once()
    {
        Scene.Add<Canvas>();
        var ui = new Layout(Scene);
        var around = Scene.AddChild("around").Add<Preferred>(preferred => preferred.Size = new Vector2(100, 50));
        var alone = ui.Part<AlertMessageWidget>();
        var within = ui.Part<AlertMessageWidget>(made =>
        {
            made.ParentLayout = around;
            made.LayoutOffset = 30;
        });
        Assert.Equal((false, true), (alone.Object.ActiveSelf, within.Object.ActiveSelf));
        foreach (var (show, height) in new[] { (true, 80), (true, 80), (false, 50), (false, 50) })
        {
            foreach (var widget in new[] { alone, within })
                if (show) widget.ShowMessage("No builder");
                else widget.Hide();
            Assert.Equal((height, show), (around.Size.Y, alone.Object.ActiveSelf));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_toggle_button_shows_its_final_state_even_after_quick_clicks(bool isOn)
    {
        Scene.Add<Canvas>();
        var toggle = new Layout(Scene).Toggle("Sound", "bell", "UI_YES", _ => { });
        for (var click = 0; click < 4; click++)
        {
            toggle.Toggle.IsOn = isOn == (click % 2 == 1);
            World.Play(0.06);
        }
        World.Play(1);
        var look = isOn ? toggle.Expanded : toggle.Normal;
        Assert.Equal((look.Size, look.Background, isOn ? 1f : 0),
            (toggle.Element.Size, toggle.Background.Image, toggle.NameGroup!.Alpha));
    }

    [Fact]
    public void A_buy_button_can_be_disabled_even_if_the_player_can_pay()
    {
        using var practice = new Practice();
        var clicks = 0;
        var widget = new Layout(practice.Get<PaxUISystem>().Object).Part<ExtendedLabelButton>(made => made.OnClick = () => clicks++);
        widget.SetData(1, "no such thing", "2 min");
        widget.SetData(1);
        Assert.False(widget.Object.FindBelow("Icon")!.ActiveSelf);
        Assert.Equal("2 min", widget.Object.FindBelow("Extension")!.Get<Label>()!.Text);
        widget.Button.onClick!();
        widget.IsActive = false;
        practice.World.Play(0.1);
        Assert.Equal((1, false), (clicks, widget.Button.Interactable));
        widget.IsActive = true;
        practice.World.Play(0.1);
        Assert.True(widget.Button.Interactable);
    }
}
