using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>A helper. Whoever works here already keeps his place, without a price.</summary>
public class ShopManagerWidget : ShopInAppWidget
{
    private Picture _icon = null!, _locked = null!;
    private Label _name = null!, _prefix = null!, _note = null!, _hired = null!;
    private ShopManagerPropertyTab _property = null!;

    [Inject] protected readonly UIManagersAdapter _managers = null!;

    protected bool IsHired => InApp is not null && _managers.HasAnyInAppManager(InApp);

    public override void Refresh()
    {
        base.Refresh();
        Object.ActiveSelf = true;
        if (InApp is not { managers.Length: 1 } row || _managers.GetFirstInAppManager(row) is not { } manager)
        {
            World.Log.Error(
                "#Shop# Manager not found or InApp related to a single manager defined with more than one manager");
            Object.ActiveSelf = false;
            return;
        }
        _icon.Image = _managers.GetManagerIcon(manager);
        _name.Text = GetName(manager);
        _prefix.Text = _managers.GetManagerPrefix(manager);
        _note.Text = GetNote(manager);
        _property.SetData(manager);
        _hired.Text = _managers.GetManagerHiredLabel(manager);
        _hired.Object.ActiveSelf = IsHired;
        _locked.Object.ActiveSelf = !IsAvailable && !IsHired;
        CanBuy = IsAvailable && !IsHired;
    }

    protected virtual string GetName(PaxManagerStaticModel manager) => _managers.GetManagerName(manager);

    /// <summary>What he has to say.</summary>
    protected virtual string GetNote(PaxManagerStaticModel manager) => _managers.GetManagerQuote(manager);

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        var portrait = ui.Portrait("", Rarity.Epic, 76);
        _icon = portrait.Object.Get<Portrait>()!.Face;
        _hired = ui.Label("Hired", TextStyle.CardTitle with { Color = Theme.Good });
        ui.Card(
            ui.Row(portrait,
                ui.Column(_name = ui.Label("Name", TextStyle.Title), _prefix = ui.Label("Prefix", TextStyle.Second),
                    _property = ui.Part<ShopManagerPropertyTab>()).Gap(2).Share(),
                ui.Column(MakeBuyButton(ui), _hired, _locked = ui.Icon("locked", 26)).Gap(0).Wide(104)),
            _note = ui.Label("Note", TextStyle.Second)).Gap(7).Pad(10, 13, 10, 10);
    }
}

/// <summary>Sends advertisers away. He comes once the player has seen some of them, and isn't offered any more once he is there.</summary>
public sealed class MiradorShopNoAdsWidget : ShopManagerWidget
{
    public override void Refresh()
    {
        base.Refresh();
        Object.ActiveSelf = IsAvailable;
    }
}

/// <summary>A robot for one care area, offered once the player has looked after that area himself for a while.</summary>
public sealed class ShopAutoManagerWidget : ShopManagerWidget
{
    /// <summary>What the area gives.</summary>
    public string DocumentId { get; set; } = "";

    public override bool IsAvailable => _managers.IsAutoManagerZoneUnlockedAndTimeElapsed(DocumentId) && base.IsAvailable;

    protected override string GetName(PaxManagerStaticModel manager) => World.Texts.Get($"MN_AUTO_{DocumentId}_SHOP_NAME", "MANAGERS");
    protected override string GetNote(PaxManagerStaticModel manager) =>
        IsAvailable || IsHired ? base.GetNote(manager) : World.Texts.Get("UI_SHOP_ROBOT_LOCKED");
}
