using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

public sealed partial class Layout
{
    public ButtonBase Button(string name, string key, Action onClick, Tone tone = Tone.Blue) =>
        Button<ButtonBase>(name, onClick, tone, Text(key, TextStyle.Button));

    /// <summary>Any kind of button in the house's dress. Its content stands in the middle and sinks with a press.</summary>
    public T Button<T>(string name, Action onClick, Tone tone, params Component[] content) where T : ButtonBase, new()
    {
        var sprite = Skin.Of(tone);
        var inside = Column(content).Gap(0).Fill(10, 8, 10, 2);
        inside.Align = Points.Middle;
        foreach (var label in inside.Object.GetAllBelow<Label>(inactive: true)) label.Wraps = false;
        var background = Put(Back(name, sprite, catchesPointer: true), inside);
        var button = background.Object.Add<T>(made =>
        {
            made.Background = background;
            made.Content = inside.Object.Area;
            made.EnabledSprite = sprite;
            made.PressedSprite = sprite + "-down";
            made.DisabledSprite = "button-off";
        });
        return Listen(button, onClick).Size(120, 52);
    }

    /// <summary>A blue arrow that leads to where something can be done.</summary>
    public ButtonBase Lead(string name, Action onClick) =>
        Button<ButtonBase>(name, onClick, Tone.Blue, Icon("arrow-right", 26)).Size(52, 46).Calm();

    /// <summary>With a text above the price it is larger.</summary>
    public PriceButton Price(string name, Action onClick, string key = "") => Price<PriceButton>(name, onClick, key);

    public T Price<T>(string name, Action onClick, string key = "") where T : PriceButton, new()
    {
        var price = Label("Price", TextStyle.Button);
        var heading = key == "" ? null : Text(key, TextStyle.SmallButton);
        var button = Button<T>(name, onClick, Tone.Green, heading is null ? [price] : [heading, price]).Calm();
        button.Heading = heading;
        button.PriceLabel = price;
        return heading is null ? button.Size(104, 46) : button.Size(134, 60);
    }

    /// <summary>Plus or minus. Held, it goes on by itself.</summary>
    public ButtonRepeatable Step(string name, int step, Action<int> onStep)
    {
        var sign = Icon(step < 0 ? "minus" : "plus", 30);
        var row = Row(sign);
        row.Align = Points.Middle;
        var button = Button<ButtonRepeatable>(name, () => onStep(step), Tone.Blue, row);
        button.Sign = sign;
        return button.Size(60, 56);
    }

    /// <summary>Over the city. Without a key it has no name below.</summary>
    public HudButton Hud(string name, string icon, string key, Action onClick)
    {
        var background = Back(name, "hud-button", catchesPointer: true);
        var badge = Badge().At(Vector2.One, Vector2.One, 8, 8);
        var timer = Label("TimeLeft", TextStyle.Timer);
        timer.Wraps = false;
        var strip = Arrange("Timer", Flow.Row, timer).Pad(3, 0, 3, 0).Fit().Size(0, 16).At(Points.Foot, Points.Foot, 0, 6);
        strip.Limit = 72; // "23 h 59 min" stands out a little: smaller letters nobody could read.
        strip.Object.Dress("counter", catchesPointer: false);
        strip.Object.ActiveSelf = false;
        var image = Icon(icon).Fill(9, 12, 9, 6);
        Put(background, image, strip, badge);
        var title = Text(key, TextStyle.OverWorld).Size(80, 18).At(Points.Foot, Points.Middle, 0, -3);
        title.Wraps = false;
        title.CatchesPointer = true;
        Put(background, title);
        var button = background.Object.Add<HudButton>(made =>
        {
            made.Background = background;
            made.Icon = image;
            made.Badge = badge;
            made.Timer = timer;
            made.Title = title;
        });
        return Listen(button, onClick).Size(60, 60).Calm(); // In tall windows it lies behind menus that close.
    }

    /// <summary>A large one within a menu, that leads to one of its parts: a picture over its name.</summary>
    public ButtonBase Door(string name, string icon, string key, Action onClick)
    {
        var background = Back(name, "hud-button", catchesPointer: true);
        background.Shade = null;
        var text = Text(key, TextStyle.CardTitle with { Size = 18 }).Size(190, 24).At(Points.Foot, Points.Foot, 0, 14);
        Put(background, Icon(icon, 72).At(Points.Middle, Points.Middle, 0, 16), text, Badge().At(Vector2.One, Points.Middle, -12, -12));
        return Listen(background.Object.Add<ButtonBase>(button => button.Background = background), onClick).High(132);
    }

    /// <summary>
    /// The manila bar at the window's foot. Each button has its place for good: it is empty until the button comes.
    /// </summary>
    public Arrangement Bar(params ButtonBase[] buttons) => Arrange("Bar", Flow.Row,
        [Back("Back", "popup", catchesPointer: true).Fill(), .. buttons.Select(button => Put(New("Place").Area!.High(94).Share(), button))])
        .Gap(0);

    /// <summary>The open one is raised, as paper on the bar.</summary>
    public ButtonBase BarButton(string name, string icon, string key, Action onClick, bool isOpen = false)
    {
        var button = New(name);
        Put(button.Area!, Touch(0));
        if (isOpen) Put(button.Area!, Back("Raised", "hud-button", catchesPointer: true).Fill(1, 9, 1, -20));
        var picture = Icon(icon, isOpen ? 62 : 48);
        Put(button.Area!, picture.At(Points.Foot, Points.Foot, 0, isOpen ? 47 : 32),
            Text(key, TextStyle.CardTitle with { Size = 15 }).Size(82, 20).At(Points.Foot, Points.Foot, 0, isOpen ? 20 : 10),
            Badge().At(Points.Foot, Points.Middle, 24, isOpen ? 100 : 76));
        return Listen(button.Add<ButtonBase>(made => made.Background = picture), onClick).Fill().Calm();
    }

    /// <summary>A title that can be pressed.</summary>
    public ButtonBase Heading(string name, string icon, string key, Action onClick)
    {
        var row = Row(Icon(icon, 32), Text(key, TextStyle.Title).Share()).Gap(8);
        row.Object.Name = name;
        Put(row, Touch(0));
        return Listen(row.Object.Add<ButtonBase>(), onClick);
    }

    /// <summary>One card of several; the menu says which is chosen.</summary>
    public ChoiceCard Choice(string name, Action onClick, params Component[] parts) => Choice<ChoiceCard>(name, onClick, parts);

    public T Choice<T>(string name, Action onClick, params Component[] parts) where T : ChoiceCard, new()
    {
        var card = Card(parts);
        card.Object.Name = name;
        return Listen(card.Object.Add<T>(made => made.Background = card.Object.Get<Picture>()), onClick);
    }

    /// <summary>Exactly one of them is open; the action gets its place in the row.</summary>
    public TabButtonsGroup Tabs(Action<int> onSelect, params TabButton[] tabs)
    {
        var row = Cards(tabs).Pad(14, 0, 14, 0);
        var group = row.Object.Add<TabButtonsGroup>();
        group.Initialize();
        group.onTabSelected += onSelect;
        return group.High(46);
    }

    /// <summary>Without a key, the menu writes its name.</summary>
    public TabButton Tab(string name, string key)
    {
        var tab = New(name);
        var selected = Put(Back("Selected", "tab-on"), Title().Fill()).Fill();
        var other = Put(Back("Other", "tab-off"), Title().Fill()).Fill(0, 0, 0, 4);
        Put(tab.Area!, Touch(1), other, selected);
        selected.Object.ActiveSelf = false;
        return tab.Add<TabButton>(made =>
        {
            made.SelectedArea = selected.Object.Add<Group>();
            made.NonSelectedArea = other.Object.Add<Group>();
        });

        Label Title() => key == "" ? Label("Title", TextStyle.CardTitle) : Text(key, TextStyle.CardTitle);
    }

    /// <summary>A press counts only while the menu around it listens. A guide hears of it whatever comes of it.</summary>
    private static T Listen<T>(T button, Action onClick) where T : ButtonBase
    {
        button.onClick += () =>
        {
            if (button.Object.GetAbove<Menu>() is { IsSubscribedToEvents: false }) return;
            try { onClick(); }
            finally { button.Object.GetAbove<UISystem>()?.OnButtonClicked(button); }
        };
        return button;
    }
}
