using Autofac;

namespace Torvane.Pax.Economy;

public sealed class ImprovementsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ImprovementsSystem>().SingleInstance();
        builder.RegisterType<ImprovementApplicator>().SingleInstance();
        builder.RegisterType<ImprovementPrizes>().SingleInstance();
        builder.RegisterType<UIImprovementsAdapter>().SingleInstance();
    }
}
