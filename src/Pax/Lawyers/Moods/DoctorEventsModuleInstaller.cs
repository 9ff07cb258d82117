using Autofac;

namespace Torvane.Pax.Lawyers;

/// <summary>Handed to the start of the game, it lets lawyers have their moods. Tests and the gallery do so.</summary>
public sealed class DoctorEventsModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.JoinGame<DoctorEventsSystem>(s => s.Initialize(), (s, seconds) => s.Tick(seconds));
}
