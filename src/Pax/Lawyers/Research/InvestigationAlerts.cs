namespace Torvane.Pax.Lawyers;

/// <summary>Counts the research that the player can start now, for the badge on the research button. 0 if no detective is free.</summary>
public sealed class InvestigationAlertsCalculator(InvestigationSystem research) : ButtonAlertCalculator
{
    protected override int Count() =>
        research.AreFreeInvestigators ? research.Investigations.Count(research.CanBeInvestigated) : 0;
}
