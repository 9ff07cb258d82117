using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Every widget once, in each of its states.</summary>
public sealed class WidgetsPage : Menu
{
    private readonly ChoiceCard[] _cards = new ChoiceCard[3];
    private Arrangement[] _pages = [];
    private Label _amount = null!, _chance = null!;
    private int _offer = 780;

    protected override void Compose(Layout ui)
    {
        _pages = [ui.Panel(Controls(ui)), ui.Panel(Counters(ui))];
        ui.Popup(PopupPlace.Middle, "UI_HUD_STAFF", "staff",
            ui.Cards(Card(ui, 0, "staff", "Nadia"), Card(ui, 1, "dog", "Otto"), Card(ui, 2, "cat", "Iris")),
            ui.Column(ui.Tabs(Open, ui.Tab("ControlsTab", "UI_HUD_SETTINGS"), ui.Tab("CountersTab", "UI_HUD_GOALS")), _pages[0], _pages[1]).Gap(0),
            ui.List("Items",
                Item(ui, "chair", "Softer armchairs", "Clients wait <color=#1F8A4C><b>20% longer", Price(ui, "Cheap", "1,800")),
                Item(ui, "dog", "Basket for big dogs", "Opens <color=#1F8A4C><b>big pets", Price(ui, "Dear", "12.5K", canPay: false)),
                Item(ui, "doc-contract", "Contract templates", "Cases end <color=#1F8A4C><b>3 s sooner", Price(ui, "Off", "2,400", isOn: false)),
                Item(ui, "lock", "Second desk", "Opens at level 15", ui.Label("Needs", TextStyle.Second, "<sprite name=star> 3 stars"))),
            ui.Row(ui.Button("VideoButton", "UI_FREE", () => { }, Tone.Orange), ui.Button("OfferButton", "UI_CONTINUE", () => { }, Tone.Green).Share(),
                ui.Button("RefuseButton", "UI_NO", () => { }, Tone.Red).Wide(80)));
    }

    protected override void InitializeInternal()
    {
        Choose(0);
        Open(0);
        Change(0);
        Object.GetBelow<ButtonToggle>(inactive: true)!.Select();
    }

    private Component[] Controls(Layout ui) =>
    [
        ui.Row(ui.Step("LessButton", -10, Change), _amount = ui.Label("Amount", TextStyle.Number).Share(), ui.Step("MoreButton", 10, Change)),
        ui.Row(_chance = ui.Label("Chance", TextStyle.RowTitle, "0%").Wide(50), ui.Slider("ChanceSlider", to => _chance.Text = $"{to * 100:0}%").Share()),
        ui.Row(ui.Toggle("CatsToggle", "cat", "UI_HUD_SHELTER", _ => { }), ui.Toggle("DogsToggle", "dog", "UI_HUD_RESCUE", _ => { }),
            ui.Row().Share(), ui.Switch("MusicSwitch", true, _ => { }), ui.Switch("SoundSwitch", false, _ => { })),
    ];

    private static Component[] Counters(Layout ui)
    {
        var (goals, merchant) = (ui.Hud("GoalsHud", "tasks", "UI_HUD_GOALS", () => { }), ui.Hud("MerchantHud", "merchant", "UI_HUD_MERCHANT", () => { }));
        (goals.Badge.Text, merchant.TimeLeft) = ("3", "12:40");
        return
        [
            ui.Row(Counter("MoneyCounter", "money", "8,460", () => { }), Counter("StarCounter", "star", "126", null)).Gap(20),
            ui.Row(goals, merchant, ui.Column(Bar("gold", "12 / 15", 0.8f), Bar("green", "3 / 4", 0.75f), Bar("blue", "1 h 20 min", 0.3f)).Share()).Gap(20).Pad(10, 18, 0, 4),
        ];

        Counter Counter(string name, string icon, string text, Action? onMore)
        {
            var counter = ui.Counter(name, icon, onMore).Wide(140);
            counter.Text = text;
            return counter;
        }

        ProgressBar Bar(string color, string text, float value)
        {
            var bar = ui.Progress(color, color);
            (bar.Label.Text, bar.Value) = (text, value);
            return bar;
        }
    }

    private static Arrangement Item(Layout ui, string icon, string title, string effect, Component action) =>
        ui.Item(icon, ui.Label("Title", TextStyle.RowTitle, title), ui.Label("Effect", TextStyle.Second, effect), action);

    private static PriceButton Price(Layout ui, string name, string price, bool canPay = true, bool isOn = true)
    {
        var button = ui.Price($"{name}Button", () => { });
        button.SetPrice("money", price);
        (button.CanPay, button.Interactable) = (canPay, isOn);
        return button;
    }

    private ChoiceCard Card(Layout ui, int place, string icon, string name) => _cards[place] = ui.Choice($"Card_{place}", () => Choose(place),
        ui.Icon(icon, 60), ui.Label("Name", TextStyle.RowTitle with { Align = TextAlign.Center }, name));

    private void Choose(int place)
    {
        for (var i = 0; i < _cards.Length; i++) _cards[i].IsChosen = i == place;
    }

    private void Open(int place)
    {
        for (var i = 0; i < _pages.Length; i++) _pages[i].Object.ActiveSelf = i == place;
    }

    private void Change(int by) => _amount.Text = $"<sprite name=money> {_offer += by}";
}
