using Autofac;

namespace Torvane.Pax.Pets;

public sealed class TreatmentsModule : GameModule
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<TreatmentsService>().SingleInstance();
}
