using Autofac;

namespace Torvane.Pax.Game.City;

public sealed class CityModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CitySystem>().SingleInstance();
    }
}
