using Autofac;

namespace Torvane.Pax.Economy;

public sealed class CurrencyModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CurrencyService>().AsSelf().As<ICurrencyService>().SingleInstance();
    }
}
