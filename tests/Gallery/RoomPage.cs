using Pax.Engine;
using Torvane.UI;
using static Pax.Gallery.WidgetsPage;

namespace Pax.Gallery;

/// <summary>A sample of a room's menu with fixed values, to compare the layout with the design.</summary>
public sealed class RoomPage : Menu
{
    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.BelowRoom, "", "meeting",
        ui.Panel(ui.Row(
            ui.Column(
                ui.Row(ui.Label("Level", TextStyle.Title, "Level 12").Share(), ui.Label("Stars", TextStyle.Title, Stars(2))),
                Bar(ui, "gold", "12 / 15", 0.8f)).Share(),
            Price(ui, "3,200", key: "UI_UPGRADE")).Gap(14)),
        ui.Cards(
            Fact(ui, "income", $"240 <size=14>{Good}+22", "per case"), Fact(ui, "speed", $"18 s <size=14>{Good}−1", "a case"),
            Fact(ui, "chair", "2", "chairs"), Fact(ui, "cases", "5", "waiting")),
        ui.List("Improvements",
            Item(ui, "portrait_lawyer", "Leo Marsh", "Cases <good>12% faster", ui.Button("Change", "UI_BUTTON_CHANGE", () => { }).Size(104, 46)),
            Item(ui, "chair", "Softer armchairs", "Clients wait <good>20% longer", Price(ui, "1,800")),
            Item(ui, "doc-contract", "Contract templates", "Cases end <good>3 s sooner", Price(ui, "2,400")),
            Item(ui, "dog", "Basket for big dogs", "Opens <good>big pets", Price(ui, "12.5K", canPay: false)),
            Item(ui, "lock", "Second desk", "Opens at level 15", ui.Label("Needs", TextStyle.Condition, "<sprite name=star> 3 stars "))));

    protected override void InitializeInternal() => Popup!.Title.Text = World.Texts.Get("CONSULTATION_NAME", "ZONES");

    private static Arrangement Fact(Layout ui, string icon, string number, string caption) => ui.Card(
        ui.Icon(icon, 28), ui.Label("Number", TextStyle.CardTitle with { Size = 17 }, number), ui.Label("Caption", TextStyle.Caption, caption));

    private static string Stars(int full) =>
        string.Concat(Enumerable.Range(0, 5).Select(i => i < full ? "<sprite name=star>" : "<sprite name=star-empty>"));
}
