using Autofac;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

public sealed class TapsModule : GameModule
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<PaxSelectServiceEventsListener>().As<ISelectServiceEventsListener>().SingleInstance();
}
