using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>Chooses where the next emergency comes from: by the player's stars, or by the season that runs.</summary>
public sealed class EmergenciesGroupSelector(PaxGameStaticModel data, IPrestigeService prestige, IGlobalsSystem globals, World world)
{
    [Inject] private readonly ISeasonsSystem _seasons = null!;

    /// <summary>Beyond all groups it is the last one; none without any.</summary>
    public EmergenciesGroupStaticModel? SelectGroup(IReadOnlyDictionary<string, EmergencyController> emergencies) =>
        FindSeasonal() ?? data.emergenciesGroups.Values.FirstOrDefault(group => group.IsFor(prestige.CurrentPrestige)
            || group.emergencies.Any(id => IsStillToCome(emergencies.GetValueOrDefault(id)?.Model)))
        ?? data.emergenciesGroups.Values.LastOrDefault();

    /// <summary>It comes only once, and has not brought all it has.</summary>
    private static bool IsStillToCome(EmergencyModel? emergency) =>
        emergency is { isFullyCollected: false, StaticModel.repeatable: false, HasLockedRewards: false };

    private EmergenciesGroupStaticModel? FindSeasonal()
    {
        if (_seasons is not { IsSeasonActive: true, CurrentSeason.Model.StaticModel: { } season }
            || !world.Random.Succeeds(globals.GetFloat(SEASONAL_EMERGENCY_CHANCE))) return null;
        if (data.emergenciesGroups.GetValueOrDefault(season.emergenciesGroup) is { } group) return group;
        world.Log.Error($"Could not find group {season.emergenciesGroup} associated to season {season.id}, defaulting to base behaviour");
        return null;
    }
}
