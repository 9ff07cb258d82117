using Autofac;

namespace Torvane.Pax.Game;

public sealed class GameplayEventsModule : GameModule
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<GameplayEventsListener>().As<IGameplayEventsListener>().SingleInstance();
}
