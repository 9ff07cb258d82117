using Autofac;

namespace Torvane.Pax.Economy;

public sealed class VipModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PaxVipService>().SingleInstance();
        builder.AddMenu<VipMenu, VipMenuController>();
        builder.MenusFollow<PaxVipService>((vip, tell) => vip.AvailableChanged += tell);
        builder.HudButton<VipMenuController>("VipButton", c => c.ShowMenu(), isThere: c => c.IsThere);
    }
}
