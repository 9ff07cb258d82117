using Autofac;
using Torvane.Pax.GameUi;

namespace Torvane.Pax.Lawyers;

/// <summary>Moods can be shown, but nothing brings them on.</summary>
public sealed class MoodsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(DoctorEventsSystem), typeof(DoctorEventsSynchronizer), typeof(DoctorEventsGenerateService),
            typeof(DoctorEventsListener)).SingleInstance();
        builder.AddMenu<SalaryIncreasePopup, SalaryIncreasePopupController>();
    }
}

/// <summary>Handed to the start of the game, it lets lawyers have their moods. Tests and the gallery do so.</summary>
public sealed class DoctorEventsModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.JoinGame<DoctorEventsSystem>(s => s.Initialize(), (s, seconds) => s.Tick(seconds));
}
