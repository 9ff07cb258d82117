using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class AlertsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(BuildingsButtonAlertCalculator), typeof(InvestigationAlertsCalculator),
            typeof(InvestigationTabAlertsCalculator), typeof(EmployeeAlertsCalculator)).SingleInstance();
        builder.HudAlert<BuildingsButtonAlertCalculator>("BuildingsButton");
        builder.HudAlert<InvestigationAlertsCalculator>("InvestigationsButton");
    }
}
