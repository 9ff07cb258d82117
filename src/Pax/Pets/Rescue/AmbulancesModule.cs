using Autofac;

namespace Torvane.Pax.Pets;

public sealed class AmbulancesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<AmbulancesSystem>().SingleInstance();
        builder.MenusFollow<AmbulancesSystem>((vans, tell) => vans.AmbulanceChanged += _ => tell());
    }
}
