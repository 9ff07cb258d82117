using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A room that tells how many seconds its next job, such as a client's case, takes at normal speed.</summary>
public interface IPaxJobDurationZone { float GetJobDuration(); }

/// <summary>A room to which couriers bring papers or goods.</summary>
public interface IDeliveryAssignmentRequester
{
    bool IsBuilt { get; }
    bool CanRequestDocuments { get; }

    /// <summary>
    /// How long the room has waited, in seconds: an office since it called its client, other rooms since their stock was last full. Of the time in
    /// which these still have goods, only half counts. Couriers plan their deliveries for the room with the highest value first.
    /// </summary>
    float TimeWaiting { get; }
    string Id { get; }
    SceneObject? Transform { get; }

    /// <summary>The missing papers or goods: ids with amounts.</summary>
    Dictionary<string, int> GetNeededDocuments();
}

/// <summary>Gives the seconds that a job takes in a zone: those of the room itself, or 0 if it has no jobs.</summary>
public sealed class PaxZonesTimedJobDurationProvider : ITimedJobDurationProvider
{
    public float GetJobDuration(ZoneController zone, int type) => (zone as IPaxJobDurationZone)?.GetJobDuration() ?? 0;
}

/// <summary>Gives the speed of jobs in a room, with all bonuses of the room and, if given, of one type of skill. 1 is normal.</summary>
public sealed class PaxZoneTimedJobSpeedFactorService(
    PaxZoneController zone, PaxBonusesService bonuses, SkillService? skills = null, eSkillType skillType = default)
    : ITimedJobSpeedFactorService
{
    public float GetSpeedFactor() =>
        (1 + bonuses.GetWorkSpeedBonus(zone.model.id)) * bonuses.GetWorkSpeedGlobalMultiplier(zone.model.id)
        * (skills?.GetFactor(skillType) ?? 1);
}
