using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>What research has been done.</summary>
public interface IInvestigationKnowledge
{
    bool IsInvestigationUnlocked(string id, int level);

    /// <summary>The player has the reputation that the next level of this research asks for.</summary>
    bool IsReputationReached(string id);
}

/// <summary>Whether a zone may grow: other zones, research and its furniture have to be there first.</summary>
public sealed class PaxZoneDependenciesService(IZonesSystem zones)
{
    [Inject] private readonly CurrencyService _currencies = null!;
    [Inject] private readonly IInvestigationKnowledge _investigations = null!;
    [Inject] private readonly ISeasonsSystem _seasons = null!;

    /// <summary>The vault could hold the price of the level that lies so many above the present one.</summary>
    public bool IsVaultCapacityEnough(PaxZoneController zone, int levelAdd) =>
        zone.GetBuildMoneyCost(zone.model.level + levelAdd) <= _currencies.MoneyController.Capacity;

    public bool AreAllDependenciesMet(PaxZoneController zone) =>
        AreZoneDependenciesMet(zone) && AreInvestigationDependenciesMet(zone);

    public bool AreZoneDependenciesMet(PaxZoneController zone)
    {
        var next = zone.model.level + 1;
        return zone.model.GetZoneRequired(next) is not { Length: > 0 } id
            || zones.Find(id) is { } required && required.model.level >= zone.model.GetZoneLevelRequired(next);
    }

    public bool AreInvestigationDependenciesMet(PaxZoneController zone) =>
        zone.model.GetInvestigationRequired(zone.model.level + 1) is not { Id: { Length: > 0 } id, Level: var level }
        || _investigations.IsInvestigationUnlocked(id, level);

    public bool AreInvestigationDependenciesReady(PaxZoneController zone) =>
        zone.model.GetInvestigationRequired(zone.model.level + 1).Id is not { Length: > 0 } id
        || _investigations.IsReputationReached(id);

    /// <summary>The library is built for a season's case, and stays.</summary>
    public bool CanBuildMeetingRoomZone() =>
        zones.Find(PaxZonesConstants.MEETINGROOM_ID) is { IsBuilt: true } || _seasons.IsSeasonActive;

    /// <summary>A room grows once all of its furniture is bought, and all prizes for it are given.</summary>
    public bool ZoneMeetRequirementsToLevelUp(PaxZoneController zone) => !zone.IsAtMaxLevel && (!zone.IsBuilt
        || zone is not BaseRoomController { Improvements: var furniture }
        || furniture.Progress >= 1 && furniture.GetPendingPrizeIndex() < 0);
}
