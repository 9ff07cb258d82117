using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class PracticeLimitsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PracticeLimits>().SingleInstance();
        builder.JoinGame<PracticeLimits>(tick: (limits, seconds) => limits.Tick(seconds));
    }
}
