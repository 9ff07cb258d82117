using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class NotificationsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<NotificationsService>().SingleInstance();
        builder.RegisterType<BoostNews>().SingleInstance();
    }
}
