using Autofac;

namespace Torvane.Pax.Economy;

public sealed class PrestigeModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PaxPrestigeService>().AsSelf().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<ReputationSystem>().AsSelf().As<IReputationSystem>().SingleInstance();
        builder.RegisterType<ReputationEventsListener>().SingleInstance();
        builder.AddMenu<ReputationLevelUpPopup, ReputationLevelUpPopupController>();
        builder.MenusFollow<ReputationSystem>((reputation, tell) => reputation.LevelChanged += _ => tell());
    }
}
