using Autofac;

namespace Torvane.Pax.Game;

public sealed class DecksModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<DeckSystem>().SingleInstance();
    }
}
