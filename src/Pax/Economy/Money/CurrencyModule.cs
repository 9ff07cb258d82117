using Autofac;

namespace Torvane.Pax.Economy;

public sealed class CurrencyModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CurrencyService>().AsSelf().As<ICurrencyService>().SingleInstance();
        builder.JoinGame<CurrencyService>(service => service.Initialize());
        builder.JoinSave<CurrencyService>("currencies",
            (service, root) => root.currencies = service.GeneratePersistentData(),
            (service, root) => service.LoadPersistentData(root.currencies));
    }
}
