using Autofac;
using Torvane.Online;

namespace Torvane.Pax.GameUi;

public sealed class LocalNotificationsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PaxLocalNotificationGenerator>().As<LocalPushNotificationGenerator>().SingleInstance();
    }
}
