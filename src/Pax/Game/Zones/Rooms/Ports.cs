using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A room that says how long work in it takes, in seconds.</summary>
public interface IPaxJobDurationZone { float GetJobDuration(); }

/// <summary>Whoever needs papers brought.</summary>
public interface IDeliveryAssignmentRequester
{
    bool IsBuilt { get; }
    bool CanRequestDocuments { get; }

    /// <summary>In seconds. Couriers go to whoever waits longest.</summary>
    float TimeWaiting { get; }
    string Id { get; }
    SceneObject? Transform { get; }
    Dictionary<string, int> GetNeededDocuments();
}

/// <summary>How long work takes in the zones of the game.</summary>
public sealed class PaxZonesTimedJobDurationProvider : ITimedJobDurationProvider
{
    public float GetJobDuration(ZoneController zone, int type) => (zone as IPaxJobDurationZone)?.GetJobDuration() ?? 0;
}

/// <summary>How fast somebody works in a room.</summary>
public sealed class PaxZoneTimedJobSpeedFactorService(
    PaxZoneController zone, PaxBonusesService bonuses, SkillService? skills = null, eSkillType skillType = default)
    : ITimedJobSpeedFactorService
{
    public float GetSpeedFactor() =>
        (1 + bonuses.GetWorkSpeedBonus(zone.model.id)) * bonuses.GetWorkSpeedGlobalMultiplier(zone.model.id)
        * (skills?.GetFactor(skillType) ?? 1);
}
