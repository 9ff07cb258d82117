using Autofac;

namespace Torvane.Pax.Economy;

public sealed class VideoProfitsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<VideoProfitsService>().AsSelf().As<IVideoProfitsService>().SingleInstance();
        builder.AddMenu<VideoMultiplierMenu, VideoMultiplierMenuController>();
        builder.MenusFollow<VideoProfitsService>((boost, tell) => boost.Changed += tell);
        builder.HudButton<VideoMultiplierMenuController>(
            "MultiplierButton", menu => menu.ShowMenu(), secondsLeft: menu => menu.SecondsLeft,
            numberInTitle: menu => menu.Percent);
    }
}
