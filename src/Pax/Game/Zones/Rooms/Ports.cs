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

/// <summary>A skill that is in force makes some work faster, and some cases pay more.</summary>
public interface IActiveSkills
{
    /// <summary>1 while none of that kind is in force.</summary>
    float GetFactor(string skillType);
}

/// <summary>How fast somebody works in a room.</summary>
public sealed class PaxZoneTimedJobSpeedFactorService(
    PaxZoneController zone, PaxBonusesService bonuses, IActiveSkills? skills = null, string skillType = "") : ITimedJobSpeedFactorService
{
    public float GetSpeedFactor() =>
        (1 + bonuses.GetWorkSpeedBonus(zone.model.id)) * bonuses.GetWorkSpeedGlobalMultiplier(zone.model.id)
        * (skillType == "" ? 1 : skills?.GetFactor(skillType) ?? 1);
}
