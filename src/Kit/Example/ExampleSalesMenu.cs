using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Messaging;
using Torvane.Online;
using Torvane.Pools;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>
/// Menu with a button for each sale. Each attempt to buy adds another set of buttons below the old ones, which stay until the menu is opened again.
/// </summary>
public sealed class ExampleSalesMenu : Menu
{
    private readonly List<SaleButton> _buttons = [];
    private ScrollView _salesContainer = null!;
    private ObjectPool _saleButtonPool = null!;

    [Inject] private readonly IWarehouse<ISale> _salesWarehouse = null!;
    [Inject] private readonly IMessageBus _messageBus = null!;

    protected override void Compose(Layout ui)
    {
        ExampleParts.Popup(ui, "Sales", "sale", _salesContainer = ui.List("Sales").High(400));
        World.Templates.Add("Example/SaleButton", SaleButton.Build);
        var pool = Object.AddChild("Pool");
        pool.ActiveSelf = false;
        _saleButtonPool = new ObjectPool("Example/SaleButton", pool);
    }

    protected override void SubscribeToEventsInternal() => _messageBus.Subscribe<SaleButton.SaleCompletedEvent>(OnPurchaseAttempted);
    protected override void UnSubscribeToEventsInternal() => _messageBus.UnSubscribe<SaleButton.SaleCompletedEvent>(OnPurchaseAttempted);
    protected override void PreShow() => RefreshSalesButtons(removePrevious: true);

    private void OnPurchaseAttempted(SaleButton.SaleCompletedEvent _) => RefreshSalesButtons(removePrevious: false);

    private void RefreshSalesButtons(bool removePrevious)
    {
        if (removePrevious)
        {
            foreach (var button in _buttons) _saleButtonPool.Free(button.Object);
            _buttons.Clear();
        }
        foreach (var sale in _salesWarehouse)
        {
            if (_saleButtonPool.Provide()?.Get<SaleButton>() is not { } button) continue;
            button.Object.SetParent(_salesContainer.Content!.Object, keepWorldPose: false);
            button.AssociateWith(sale.Id);
            _buttons.Add(button);
        }
    }
}

/// <summary>A button that buys one sale. It can be used once, and turns green after a purchase and red after a failure.</summary>
public sealed class SaleButton : Component
{
    private ButtonBase _button = null!;
    private Label _label = null!;

    [Inject] private readonly ISalesSystem _saleSystem = null!;
    [Inject] private readonly IMessageBus _messageBus = null!;

    /// <summary>Sent after each attempt to buy, even if it has failed.</summary>
    public sealed record SaleCompletedEvent : IMessageBusEvent;

    public string SaleId { get; private set; } = "";

    public static void Build(SceneObject thing)
    {
        thing.Need<Area>();
        var sale = thing.Add<SaleButton>();
        sale.High(56);
        var ui = new Layout(thing);
        sale._label = ui.Label("Text", TextStyle.SmallButton);
        sale._button = ui.Button<ButtonBase>("Buy", sale.OnClick, Tone.Blue, sale._label).Fill();
    }

    public void AssociateWith(string saleId)
    {
        SaleId = saleId;
        _label.Text = saleId;
        Show(Tone.Blue, canBuy: true);
    }

    public void OnClick()
    {
        if (SaleId == "") return;
        _button.Interactable = false;
        _saleSystem.Purchase(SaleId, _ => DisableForGoodAndNotify(Tone.Green), () => DisableForGoodAndNotify(Tone.Red));
    }

    private void DisableForGoodAndNotify(Tone tone)
    {
        Show(tone, canBuy: false);
        _messageBus.Notify(new SaleCompletedEvent());
    }

    private void Show(Tone tone, bool canBuy)
    {
        _button.DisabledSprite = Skin.Of(tone);
        _button.Dye(tone);
        _button.Interactable = canBuy;
    }
}
