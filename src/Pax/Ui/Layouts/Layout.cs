using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// Puts menus together: each method makes one part and gives it back, so that the code reads like what is seen. Parts stand
/// in the order in which they are handed to the one around them. Whatever takes a press carries the name that is given here.
/// Rows that come later are made by a layout of the list's content.
/// </summary>
public sealed partial class Layout(SceneObject root)
{
    /// <summary>Side by side, in the middle of the row's height.</summary>
    public Arrangement Row(params Component[] parts) => Arrange("Row", Flow.Row, parts);

    /// <summary>One below the other, as wide as the column.</summary>
    public Arrangement Column(params Component[] parts) => Arrange("Column", Flow.Column, parts);

    /// <summary>Side by side, as long as there is room, and then below.</summary>
    public Arrangement Lines(params Component[] parts) => Arrange("Lines", Flow.Lines, parts);

    public Arrangement Grid(float width, float height, params Component[] parts)
    {
        var grid = Arrange("Grid", Flow.Grid, parts).Gap(Theme.CardGap);
        grid.Cell = new Vector2(width, height);
        grid.Align = new Vector2(0.5f, 1);
        return grid;
    }

    /// <summary>Cards of equal width.</summary>
    public Arrangement Cards(params Component[] cards)
    {
        foreach (var card in cards) card.Wide(0).Share();
        var row = Arrange("Cards", Flow.Row, cards).Gap(Theme.CardGap);
        row.StretchesAcross = true;
        return row;
    }

    /// <summary>Paper for one subject.</summary>
    public Arrangement Panel(params Component[] parts)
    {
        var panel = Arrange("Panel", Flow.Column, parts).Pad(16, 16, 16, 12);
        panel.Object.Dress("panel");
        return panel;
    }

    /// <summary>White, for one of several.</summary>
    public Arrangement Card(params Component[] parts)
    {
        var card = Arrange("Card", Flow.Column, parts).Gap(0).Pad(8, 7, 8, 6);
        card.Object.Dress("card");
        return card;
    }

    /// <summary>One of a list: a picture, what it is and does, and what can be done. It grows with its text.</summary>
    public Arrangement Item(Picture picture, Label title, Label? effect, Component? action = null)
    {
        var card = Arrange("Item", Flow.Row, picture, (effect is null ? Column(title) : Column(title, effect)).Gap(1).Share()).Pad(10, 11, 8, 7);
        card.Object.Dress("card");
        if (action is not null) Put(card, action);
        return card;
    }

    /// <summary>A list that scrolls once it gets less room than it wants.</summary>
    public ScrollView List(string name, params Component[] parts)
    {
        var view = New(name);
        view.Add<Picture>(picture => picture.Color = Color.Clear);
        var content = Arrange("Content", Flow.Column, parts).Gap(Theme.CardGap).Fit();
        var shadow = Picture("shadow", 0, 0);
        Put(view.Area!, content, shadow);
        var area = content.Object.Area!;
        area.AnchorMin = Vector2.UnitY;
        area.AnchorMax = Vector2.One;
        area.Pivot = new Vector2(0.5f, 1);
        area.SizeDelta = Vector2.Zero;
        var list = view.Add<ScrollView>(scroll =>
        {
            scroll.Viewport = view.Area;
            scroll.Content = area;
        }).Share();
        view.Add(new ListEdge { List = list, Shadow = shadow });
        return list;
    }

    /// <summary>All buttons over the city, at the edges of the window.</summary>
    public HudFrame Hud(HudFrame frame)
    {
        var all = New("Hud").Area!.Fill(top: Theme.NotchRoom);
        Put(all, frame.Bar, frame.Left, frame.Right, frame.Corner, frame.More, frame.Side, frame.Running);
        return all.Object.Add(frame);
    }

    /// <summary>What the player has, at the upper edge.</summary>
    public HeaderFrame Header(HeaderFrame frame) =>
        Put(New("Header").Area!.Fill(top: Theme.NotchRoom), frame.Counters, frame.Player).Object.Add(frame);

    /// <summary>
    /// The folder that a menu is, with its title on the tab; without a key, the menu writes it. A red button closes it, unless
    /// it wants an answer.
    /// </summary>
    public Popup Popup(PopupPlace place, string titleKey, string icon, params Component[] parts)
    {
        var menu = root.Get<Menu>() ?? throw new InvalidOperationException($"{root.Path} is no menu");
        var title = titleKey == "" ? Label("Title", TextStyle.Title) : Text(titleKey, TextStyle.Title);
        title.Wraps = false;
        var picture = Icon(icon, 34);
        var tab = Arrange("Tab", Flow.Row, picture, title.Share()).Gap(8).Pad(20, 24, 26, 0).Fit();
        tab.Object.Dress("popup-tab");
        tab.Size(0, Theme.TabHeight + 24).At(Vector2.UnitY, Vector2.Zero, 18, -24);
        var back = Back("Back", "popup", catchesPointer: true).Fill();
        var folder = Arrange("Folder", Flow.Column, [tab, back, .. MakeRoom(parts)]).Pad(13, 19, 13, 13).Fit();
        if (place != PopupPlace.Question) Put(folder, menu.closeButton = Close());
        var carrier = Put(New("Carrier").Add<Group>().Fill(), folder);
        var dim = New("Dim").Add<Picture>(picture => picture.Color = Theme.Dim).Inset(-200);
        return menu.Popup = Put(New("Popup").Area!.Fill(top: Theme.NotchRoom), dim, carrier).Object.Add<Popup>(popup =>
        {
            popup.Place = place;
            popup.Dim = dim;
            popup.Carrier = carrier;
            popup.Folder = folder;
            popup.Tab = tab;
            popup.Icon = picture;
            popup.Title = title;
        });
    }

    /// <summary>
    /// In a window that is too low for all of them, what stands over the last buttons scrolls, and these stay. Parts that give way
    /// by themselves are left as they are.
    /// </summary>
    private Component[] MakeRoom(Component[] parts)
    {
        if (parts.Any(static part => GivesWay(part.Object))) return parts;
        var body = parts.Length - parts.Reverse().TakeWhile(static part => HasButton(part.Object)).Count();
        if (body == 0) return parts;
        var list = List("Body", parts[..body]);
        list.Content!.Object.Get<Arrangement>()!.Gap(Theme.BlockGap);
        return [list, .. parts[body..]];
    }

    /// <summary>A list, a page or a picture in it becomes lower.</summary>
    private static bool GivesWay(SceneObject part) => part.Get<Preferred>() is { Share: > 0 }
        || part.Get<Arrangement>() is { Flow: Flow.Column } && part.Children.Any(GivesWay);

    private static bool HasButton(SceneObject part) =>
        part.Get<ButtonBase>() is not null || part.Children.Any(static child => child.Get<ButtonBase>() is not null);

    /// <summary>Hangs over the corner of a folder.</summary>
    public ButtonBase Close() => Button<ButtonBase>($"{root.Name}Close", () => { }, Tone.Red, Icon("close", 26))
        .Size(52, 52).At(Vector2.One, Points.Right, 5);

    /// <summary>Hides all else: parts in the middle of a manila ground.</summary>
    public Arrangement Curtain(params Component[] parts)
    {
        New("Ground").Add<Picture>(picture => picture.Color = Theme.Manila).Inset(-200);
        Paws(Color.White.Fade(0.16f));
        var curtain = Arrange("Curtain", Flow.Column, parts).Gap(30).Fill(top: Theme.NotchRoom);
        curtain.StretchesAcross = false;
        curtain.Align = Points.Middle;
        return curtain;
    }

    private Arrangement Arrange(string name, Flow flow, params Component[] parts)
    {
        return Put(New(name).Area!, parts).Object.Add<Arrangement>(arrangement =>
        {
            arrangement.Flow = flow;
            arrangement.Gap = Theme.BlockGap;
            if (flow == Flow.Row)
            {
                arrangement.StretchesAcross = false;
                arrangement.Align = Points.Left;
            }
        });
    }

    private SceneObject New(string name)
    {
        var thing = root.AddChild(name);
        thing.Add<Area>();
        return thing;
    }

    /// <summary>Puts parts into one that stands already, over what is in it.</summary>
    public static T Put<T>(T around, params Component[] parts) where T : Component
    {
        foreach (var part in parts) part.Object.SetParent(around.Object, keepWorldPose: false);
        return around;
    }
}
