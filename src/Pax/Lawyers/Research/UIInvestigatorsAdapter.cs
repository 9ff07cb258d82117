using Pax.Engine;

namespace Torvane.Pax.Lawyers;

/// <summary>Texts and numbers about the detectives for the shop, which sells them one after the other: only the next one is available.</summary>
public sealed class UIInvestigatorsAdapter(InvestigationSystem investigations, World world)
{
    public string GetInvestigatorName(int teamIndex) => world.Texts.Get($"UI_INVESTIGATOR_{teamIndex + 1}_NAME");
    public bool IsInvestigatorBought(int teamIndex) => teamIndex < GetCurrentInvestigators();
    public bool IsInvestigatorAvailable(int teamIndex) => teamIndex == GetCurrentInvestigators();
    public int GetCurrentInvestigators() => investigations.Investigators;
    public int GetMaxInvestigators() => InvestigationSystem.MAX_INVESTIGATORS;
    public bool HasMaxInvestigators() => investigations.HasMaxInvestigators;

    /// <summary>Whether there are levels that haven't been started yet, even if they require a higher reputation.</summary>
    public bool IsMoreToResearch() =>
        investigations.Investigations.Any(static one => one.Level + (one.InProgress ? 1 : 0) < one.row.maxLevel);
}
