using Autofac;
using Pax.Engine;

namespace Torvane.Online;

public sealed class DINotificationsInstaller(ReminderSettings reminders) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(reminders);
        builder.RegisterType<LocalPushNotificationApi>().SingleInstance();
        builder.MakeAtStart<LocalPushNotificationApi>();
        builder.RegisterType<SilentPushService>().As<IPushService>().SingleInstance().PreserveExistingDefaults();
        builder.RegisterType<PushMessagingController>().SingleInstance();
    }
}
