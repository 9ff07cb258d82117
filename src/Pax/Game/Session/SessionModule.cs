using Autofac;

namespace Torvane.Pax.Game;

public sealed class SessionModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<SessionService>().As<ISessionService>().SingleInstance();
    }
}
