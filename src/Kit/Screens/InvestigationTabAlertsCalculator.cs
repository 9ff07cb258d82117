namespace Torvane.Pax.Lawyers;

/// <summary>Only what nobody knows anything of yet.</summary>
public sealed class InvestigationTabAlertsCalculator(InvestigationSystem research) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => !research.AreFreeInvestigators ? 0
        : research.Investigations.Count(trail => !trail.IsUnlocked && research.CanBeInvestigated(trail));
}
