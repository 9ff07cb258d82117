using Pax.Engine;
using Torvane.UI;
using static Torvane.Pax.Commerce.ShopMenu.eFocusTarget;

namespace Torvane.Pax.Commerce;

public sealed partial class ShopMenu
{
    private const string NoAdsWidget = "ShopManagerWidget_NoAds";

    /// <summary>Wanted height of the list: more than any window has, so that the list fills the menu.</summary>
    private const float Endless = 4000;

    private ScrollView _scroll = null!;
    private Arrangement _extraManagers = null!;
    private Label _marbles = null!;

    /// <summary>The shelves, in the order of <see cref="eFocusTarget"/>.</summary>
    private ShopTabBaseContent[] _contents = [];

    protected override void Compose(Layout ui)
    {
        var noAds = Sell<MiradorShopNoAdsWidget>("no_ads");
        noAds.Object.Name = NoAdsWidget;
        _extraManagers = ui.Column(Robot("FOOD"), Robot("TOYS"), Robot("BATH")).Gap(Theme.CardGap);
        _extraManagers.Object.Name = "ExtraManagersLayout";
        _contents =
        [
            Shelf(SALES, "gift", ui.Part<ShopSalesParentWidget>(), Sell<ShopPackWidget>("starter_pack"),
                Sell<ShopPackWidget>("advanced_pack"), Sell<ShopPackWidget>("academic_pack"), Sell<ShopPackWidget>("master_pack"), noAds),
            Shelf(FAMILY, "heart", Sell<ShopManagerWidget>("aunt_penny"), Sell<ShopManagerWidget>("uncle_mattress"),
                Sell<ShopManagerWidget>("tree_house"), _extraManagers),
            Shelf(BUILDERS, "builder", Sell<ShopBuildersWidget>("builder_team")),
            Shelf(INVESTIGATORS, "investigator", Sell<ShopInvestigatorsWidget>("investigator_team")),
            Shelf(GACHA, "staff"), // GachaModule adds the draws.
            Shelf(COINS, "gem", ui.Cards(Sell<ShopGemsWidget>("gems_1"), Sell<ShopGemsWidget>("gems_2"), Sell<ShopGemsWidget>("gems_3")),
                ui.Cards(Sell<ShopGemsWidget>("gems_4"), Sell<ShopGemsWidget>("gems_5"))),
        ];
        foreach (var content in _contents) content.onSelect += OnContentSelect;
        var purse = ui.Row(_marbles = ui.Label("Marbles", TextStyle.Number), ui.Text("UI_SHOP_MARBLES", TextStyle.Second).Share()).Gap(14);
        ui.Popup(PopupPlace.Middle, "UI_HUD_SHOP", "shop",
            ui.Panel(purse).Pad(12, 9, 12, 8), _scroll = ui.List("ShopShelves", _contents).High(Endless))
            .CountersHeight = Theme.TwoLinesOfCounters;

        T Sell<T>(string inAppStaticId) where T : ShopInAppWidget, new()
        {
            var widget = ui.Part<T>(made => made.inAppStaticId = inAppStaticId);
            widget.Object.Name = $"{typeof(T).Name}_{inAppStaticId}";
            return widget;
        }

        ShopAutoManagerWidget Robot(string documentId)
        {
            var robot = Sell<ShopAutoManagerWidget>($"auto_{documentId.ToLowerInvariant()}");
            robot.DocumentId = documentId;
            return robot;
        }

        ShopTabBaseContent Shelf(eFocusTarget target, string icon, params Component[] parts) => ShopTabBaseContent.Make(
            ui, target, icon, [.. parts, .. _parts.Where(part => part.Target == target).Select(part => part.Make(ui))]);
    }
}
