using Autofac;

namespace Torvane.Pax.GameUi;

/// <summary>The badges that tell from afar where something can be done, and somebody is free to do it.</summary>
public sealed class ButtonAlertsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.HudButton<UIZonesAdapter>("BuildingsButton", count: zones => zones.GetBuildingCategoryAlerts());
        builder.HudButton<InvestigationSystem>("InvestigationsButton",
            count: research => research.AreFreeInvestigators ? research.Investigations.Count(research.CanBeInvestigated) : 0);
    }
}
