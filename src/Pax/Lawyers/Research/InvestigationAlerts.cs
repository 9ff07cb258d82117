namespace Torvane.Pax.Lawyers;

/// <summary>What can be found out now, if somebody is free to do it.</summary>
public sealed class InvestigationAlertsCalculator(InvestigationSystem research) : ButtonAlertCalculator
{
    protected override int Count() =>
        research.AreFreeInvestigators ? research.Investigations.Count(research.CanBeInvestigated) : 0;
}

/// <summary>Only what nobody knows anything of yet.</summary>
public sealed class InvestigationTabAlertsCalculator(InvestigationSystem research) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => !research.AreFreeInvestigators ? 0
        : research.Investigations.Count(trail => !trail.IsUnlocked && research.CanBeInvestigated(trail));
}
