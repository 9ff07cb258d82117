using Autofac;

namespace Torvane.Pax.Economy;

public sealed class AwayModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<AwayService>().AsSelf().As<IAwayService>().As<ITimeWarpService>().SingleInstance();
        builder.AddMenu<WelcomeMenu, WelcomeMenuController>();
    }
}
