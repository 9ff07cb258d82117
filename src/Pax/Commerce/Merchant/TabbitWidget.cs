using System.Numerics;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Pax.Lawyers;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>A row of the merchant's counter.</summary>
public sealed class TabbitGroupWidget : Component
{
    private Repeated<TabbitWidget> _widgets = null!;

    public string Id { get; private set; } = "";

    public static TabbitGroupWidget Make(Layout ui, string id, Action<TabbitWidget> onPress) =>
        ui.Cards().Object.Add<TabbitGroupWidget>(group =>
        {
            group.Id = id;
            group._widgets = new Repeated<TabbitWidget>(
                group, (row, place) => TabbitWidget.Make(row, $"TabbitOffer_{id}_{place}", onPress));
        });

    /// <summary>What has no kind can't be shown.</summary>
    public void SetData(IEnumerable<GameTabbitOffer> offers)
    {
        _widgets.Show([.. offers.Where(offer => offer.Type != eTabbitOfferType.UNKNOWN)], static (widget, offer) => widget.SetData(offer));
        Object.ActiveSelf = _widgets.Count > 0;
    }

    public void Refresh()
    {
        for (var i = 0; i < _widgets.Count; i++) _widgets[i].Refresh();
    }
}

/// <summary>Something on the merchant's counter: what it is, how much of it, and its price. What is sold stays there, marked.</summary>
public sealed class TabbitWidget : ChoiceCard
{
    private const float PictureSize = 64;

    private Group _content = null!;
    private SceneObject _sold = null!;
    private Picture _icon = null!;
    private Portrait _portrait = null!;
    private Label _amount = null!, _price = null!, _oldPrice = null!;
    private Repeated<LawyerInfoAttributeWidget> _gifts = null!;
    private Badge _discount = null!;

    [Inject] private readonly TabbitService _merchant = null!;
    [Inject] private readonly TabbitUIAdapter _adapter = null!;
    [Inject] private readonly UILawyerAdapter _lawyers = null!;

    public GameTabbitOffer Offer { get; private set; } = null!;

    public static TabbitWidget Make(Layout ui, string name, Action<TabbitWidget> onPress)
    {
        TabbitWidget widget = null!;
        var (icon, portrait) = (ui.Icon("", PictureSize), ui.Portrait("", Rarity.Common, PictureSize));
        var amount = ui.Label("Amount", TextStyle.Number with { Align = TextAlign.Left });
        var gifts = ui.Column().Gap(3);
        var (price, oldPrice) = (ui.Label("Price", TextStyle.RowTitle), ui.Label("OldPrice", TextStyle.Second));
        price.Wraps = oldPrice.Wraps = amount.Wraps = false;
        Strike(ui, oldPrice);
        var prices = ui.Row(oldPrice, price).Gap(8);
        prices.Align = Points.Middle;
        var content = ui.Column(ui.Row(icon, portrait, ui.Column(amount, gifts).Share()).Gap(10).High(72), prices.High(22)).Gap(4);
        var sold = ui.Row(ui.Text("UI_MERCHANT_SOLD", TextStyle.SmallButton)).Pad(14, 5, 14, 4).Fit().At(Points.Middle, Points.Middle);
        sold.Object.Dress("badge", catchesPointer: false);
        widget = ui.Choice<TabbitWidget>(name, () => onPress(widget), content).Wide(0).Share();
        Layout.Put(widget, sold, (widget._discount = ui.Badge().Size(54, 24)).At(Vector2.UnitY, Points.Middle, 28, -6));
        (widget._content, widget._sold, widget._icon) = (content.Object.Add<Group>(), sold.Object, icon);
        (widget._portrait, widget._amount, widget._price, widget._oldPrice) = (portrait.Object.Get<Portrait>()!, amount, price, oldPrice);
        widget._gifts = new Repeated<LawyerInfoAttributeWidget>(
            gifts, static (row, place) => LawyerInfoAttributeWidget.Make(row, isLarge: false, place));
        return widget;
    }

    public void SetData(GameTabbitOffer offer)
    {
        Offer = offer;
        var lawyer = offer.Doctor;
        _icon.Object.ActiveSelf = _amount.Object.ActiveSelf = lawyer is null;
        _portrait.Object.ActiveSelf = lawyer is not null;
        _icon.Image = _adapter.GetIcon(offer);
        _amount.Text = offer.Type == eTabbitOfferType.MANAGER ? "" : $"×{offer.ResultResourceAmount}";
        if (lawyer is not null)
            _portrait.Show(_lawyers.GetLawyerImage(lawyer), lawyer.LawyerModel.rarity.Look(), lawyer.LawyerModel.rarity.TextKey());
        _gifts.Show(GetBestGifts(lawyer), static (widget, gift) => widget.SetAttribute(gift));
        _discount.Text = offer.Discount > 0 ? $"-{offer.Discount * 100:0}%" : "";
        _price.Text = offer.PriceText;
        _oldPrice.Text = _adapter.GetOldPrice(offer);
        _oldPrice.Object.ActiveSelf = _oldPrice.Text != "";
        Refresh();
    }

    public void Refresh()
    {
        var canBuy = _merchant.CanPurchaseOffer(Offer.OfferId);
        (Interactable, _sold.ActiveSelf, _content.Alpha) = (canBuy, !canBuy, canBuy ? 1 : 0.4f);
    }

    /// <summary>There is room for those of her highest rarity.</summary>
    private static List<AttributeModel> GetBestGifts(LawyerController? lawyer)
    {
        var gifts = lawyer?.LawyerModel.Attributes ?? [];
        var best = gifts.Select(gift => gift.StaticModel.rarity).DefaultIfEmpty(eRarity.COMMON).Max();
        return [.. gifts.Where(gift => gift.StaticModel.rarity == best)];
    }

    private static void Strike(Layout ui, Label price)
    {
        var line = ui.Picture("plain", 0, 0);
        line.Color = Theme.Red;
        Layout.Put(price, line.Across(0.5f, 2));
    }
}
