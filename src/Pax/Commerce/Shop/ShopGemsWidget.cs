using System.Numerics;
using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

public sealed class ShopGemsWidget : ShopInAppWidget
{
    private Picture _icon = null!;
    private Label _gems = null!;
    private Badge _featured = null!;

    public override void Refresh()
    {
        base.Refresh();
        if (InApp is not { } row || !Object.ActiveSelf) return;
        _icon.Image = _shop.GetInAppIcon(row);
        _gems.Text = $"+{GemsReward.ToDotSeparated("N0")}";
        _featured.Text = _shop.GetInAppFeaturedText(row);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _icon = ui.Icon("", 74);
        var card = ui.Card(_icon, _gems = ui.Label("Gems", TextStyle.Title with { Align = TextAlign.Center }), MakeBuyButton(ui))
            .Gap(4).Pad(8, 11, 8, 10);
        Layout.Put(card, (_featured = ui.Badge().Size(120, 22)).At(new Vector2(0.5f, 1), Points.Middle));
    }
}
