using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>A room's menu as the look asks for it: the page to hold beside the drawings.</summary>
public sealed class RoomPage : Menu
{
    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.BelowRoom, "", "meeting",
        ui.Panel(ui.Row(
            ui.Column(
                ui.Row(ui.Label("Level", TextStyle.Title, "Level 12").Share(), ui.Label("Stars", TextStyle.Title, Stars(2))),
                Bar(ui.Progress("LevelBar", "gold"))).Share(),
            Price(ui.Price("UpgradeButton", () => { }, "UI_UPGRADE"), "3,200")).Gap(14)),
        ui.Cards(Fact(ui, "income", "240 <size=14><color=#1F8A4C>+22", "per case"), Fact(ui, "speed", "18 s <size=14><color=#1F8A4C>−1", "a case"),
            Fact(ui, "chair", "2", "chairs"), Fact(ui, "cases", "5", "waiting")),
        ui.List("Improvements",
            Item(ui, "staff", "Leo Marsh", "Cases <color=#1F8A4C><b>12% faster", ui.Button("ChangeButton", "UI_BUTTON_CHANGE", () => { }).Size(104, 46)),
            Item(ui, "chair", "Softer armchairs", "Clients wait <color=#1F8A4C><b>20% longer", Price(ui.Price("Buy_0", () => { }), "1,800")),
            Item(ui, "doc-contract", "Contract templates", "Cases end <color=#1F8A4C><b>3 s sooner", Price(ui.Price("Buy_1", () => { }), "2,400")),
            Item(ui, "dog", "Basket for big dogs", "Opens <color=#1F8A4C><b>big pets", Price(ui.Price("Buy_2", () => { }), "12.5K", canPay: false)),
            Item(ui, "lock", "Second desk", "Opens at level 15", ui.Label("Needs", TextStyle.Condition, "<sprite name=star> 3 stars "))));

    protected override void InitializeInternal() => Popup!.Title.Text = World.Texts.Get("CONSULTATION_NAME", "ZONES");

    private static Arrangement Fact(Layout ui, string icon, string number, string caption) => ui.Card(
        ui.Icon(icon, 28), ui.Label("Number", TextStyle.Body with { Size = 17, Weight = 800, Align = TextAlign.Center }, number),
        ui.Label("Caption", TextStyle.Caption, caption));

    private static Arrangement Item(Layout ui, string icon, string title, string effect, Component action) =>
        ui.Item(icon, ui.Label("Title", TextStyle.RowTitle, title), ui.Label("Effect", TextStyle.Second, effect), action);

    private static PriceButton Price(PriceButton button, string price, bool canPay = true)
    {
        button.SetPrice("money", price);
        button.CanPay = canPay;
        return button;
    }

    private static ProgressBar Bar(ProgressBar bar)
    {
        (bar.Label.Text, bar.Value) = ("12 / 15", 12 / 15f);
        return bar;
    }

    private static string Stars(int full) => string.Concat(Enumerable.Range(0, 5).Select(i => i < full ? "<sprite name=star>" : "<sprite name=star-empty>"));
}
