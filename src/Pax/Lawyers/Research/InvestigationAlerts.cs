namespace Torvane.Pax.Lawyers;

/// <summary>What can be found out now, if somebody is free to do it.</summary>
public sealed class InvestigationAlertsCalculator(InvestigationSystem research) : ButtonAlertCalculator
{
    protected override int Count() =>
        research.AreFreeInvestigators ? research.Investigations.Count(research.CanBeInvestigated) : 0;
}
