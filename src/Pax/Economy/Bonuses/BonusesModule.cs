using Autofac;

namespace Torvane.Pax.Economy;

public sealed class BonusesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<BonusesSystem>().SingleInstance();
        builder.RegisterType<PaxBonusesService>().SingleInstance();
    }
}
