namespace Torvane.Pax.Lawyers;

/// <summary>Badge for research: the number of new investigations that can be started now. 0 if no investigator is free.</summary>
public sealed class InvestigationTabAlertsCalculator(InvestigationSystem research) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => !research.AreFreeInvestigators ? 0
        : research.Investigations.Count(trail => !trail.IsUnlocked && research.CanBeInvestigated(trail));
}
