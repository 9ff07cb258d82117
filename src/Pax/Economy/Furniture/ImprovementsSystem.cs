using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Creates the furniture of rooms from the tables.</summary>
public sealed class ImprovementsSystem(
    PaxGameStaticModel data, ImprovementApplicator applicator, PaxBonusesService bonuses, World world)
{
    public ImprovementTierController? CreateTier(string tierId, string zoneId)
    {
        if (data.GetImprovementTier(tierId) is { } tier)
            return new ImprovementTierController(tier, [.. CreateFurniture(tier)], zoneId, applicator, bonuses);
        world.Log.Error($"No ImprovementTierStaticModel found for zone {zoneId} with id {tierId}.");
        return null;
    }

    /// <summary>
    /// Rows of all furniture in these tiers, each with the place of its tier in the list, from 1. If the list has all tiers of a room, that is the
    /// room's level that offers the piece.
    /// </summary>
    public IEnumerable<(int ZoneLevel, ImprovementStaticModel Improvement)> FindAll(IReadOnlyList<string> tierIds)
    {
        for (var index = 0; index < tierIds.Count; index++)
        {
            if (data.GetImprovementTier(tierIds[index]) is not { } tier) continue;
            foreach (var improvement in CreateFurniture(tier)) yield return (index + 1, improvement.staticModel);
        }
    }

    private IEnumerable<ImprovementModel> CreateFurniture(ImprovementTierStaticModel tier)
    {
        foreach (var id in tier.improvements)
            if (data.GetImprovement(id) is { } row) yield return new ImprovementModel(row);
    }
}
