using Autofac;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Registers the services and colours for menus about staff. This game doesn't use them.</summary>
public sealed class StaffInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(UIEmployeesAdapter), typeof(UIDeliveryBoothAdapter), typeof(EmployeeAlertsCalculator))
            .InstancePerLifetimeScope();
        builder.RegisterInstance(new ColorLibrary
        {
            ["personnel_active_1"] = Rarity.Rare.Frame, ["personnel_inactive_1"] = Rarity.Common.Frame,
            ["personnel_active_2"] = Rarity.Rare.Ground, ["personnel_inactive_2"] = Rarity.Common.Ground,
            ["personnel_active_3"] = Color.White, ["personnel_inactive_3"] = Rarity.Common.Ground,
            ["personnel_active_4"] = Theme.Ink, ["personnel_inactive_4"] = Theme.Ink.Fade(0.6f),
        });
    }
}
