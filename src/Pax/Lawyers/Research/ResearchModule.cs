using Autofac;

namespace Torvane.Pax.Lawyers;

public sealed class ResearchModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<InvestigationSystem>().AsSelf().As<IInvestigationKnowledge>().SingleInstance();
        builder.RegisterTypes(typeof(InvestigationEventsListener), typeof(UIInvestigatorsAdapter), typeof(InvestigationFinishing),
            typeof(InvestigationFinishWaitPopupDataService)).SingleInstance();
        builder.AddMenu<InvestigationsMenu, InvestigationsMenuController>();
        builder.HudButton<InvestigationsMenuController>("InvestigationsButton", menu => menu.ShowMenu());
        builder.HudButton<InvestigationSystem>("InvestigationsButton", isThere: system => system.IsAnyInvestigationAvailable());
        builder.HudAlert<InvestigationAlertsCalculator>("InvestigationsButton");
        builder.AddReminder<InvestigationSystem>(
            "INVESTIGATION_ENDED", s => s.Investigations.Where(one => one.InProgress).Select(one => one.UnlockTimeLeft));
        builder.AddGoods<InvestigationSystem>(InvestigationFinishing.EndOfResearch, (system, goods) =>
        {
            if (system.Find(goods.Id) is { } investigation && goods.IsFor(investigation.Level)) system.FinishInvestigation(investigation);
        });
    }
}
