using Autofac;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

public sealed class SalesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(PaxSaleDynamicModelProvider), typeof(SalePersistenceService), typeof(UISalesAdapter)).SingleInstance();
        builder.Register(context => new TestABUtils(context.Resolve<World>().Log)).SingleInstance();
        builder.AddMenu<SalesMenu, SalesMenuController>();
        builder.HudButton<SalesMenuController>("SalesButton", menu => menu.ShowFirstSale());
        builder.HudButton<UISalesAdapter>("SalesButton", isThere: sales => sales.FindSaleToOffer() is not null);

        // The number at the end is the sale's visualIndex in salesInfo.json.
        builder.RegisterInstance(new ColorLibrary
        {
            ["sales_widget_light_1"] = Color.Hex("#FFE9B5"), ["sales_widget_light_2"] = Color.Hex("#E4D7FB"),
            ["sales_widget_dark_1"] = Theme.Ink, ["sales_widget_dark_2"] = Theme.Ink,
            ["sales_pattern_1"] = Color.Hex("#FFE0A0"), ["sales_pattern_2"] = Color.Hex("#C9B8F2"),
            ["sales_background_1"] = Color.Hex("#FFCB52"), ["sales_background_2"] = Color.Hex("#B9A2EE"),
        });
    }
}
