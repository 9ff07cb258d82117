using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class NotificationsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<NotificationsService>().SingleInstance();
        builder.JoinGame<NotificationsService>(tick: (s, seconds) => s.Tick(seconds));
        builder.RegisterType<BoostNews>().SingleInstance();
        builder.JoinGame<BoostNews>(tick: (s, seconds) => s.Tick(seconds));
    }
}
