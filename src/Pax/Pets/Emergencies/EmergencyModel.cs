using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

public enum eEmergencyState { UNKNOWN, ASSIGNING_PRICES, DELAYED, READY, RUNNING, FINISHED, REWARDS_COLLECTED }

/// <summary>A prize, and how many clients have to be served for it.</summary>
public sealed record EmergencyRewardModel(int PatientsGoal, EmergencyRewardStaticModel StaticModel);

/// <summary>How one kind of emergency stands. The same one can come again and again. Times in seconds.</summary>
public sealed class EmergencyModel(EmergencyStaticModel row, PaxGameStaticModel data, ISkillsSystem skills, World world)
{
    public int healedPatients, fetchedPatients, unassignedPatients;
    public float remainingDuration, remainingDelayDuration, remainingSynchronizeDelay;

    /// <summary>All that it can bring has been brought.</summary>
    public bool isFullyCollected;

    public EmergencyStaticModel StaticModel => row;
    public eEmergencyState State { get; internal set; }

    /// <summary>Each time that it comes has its own: its clients carry it.</summary>
    public int UniqueId { get; internal set; }

    /// <summary>So long the player must have looked at his city before anybody bothers him.</summary>
    public float SynchronizeDelay { get; private set; }

    /// <summary>In the order of their row.</summary>
    public IReadOnlyList<EmergencyRewardModel> Rewards { get; } =
    [
        .. from id in row.rewardIds
        where data.emergencyRewards.ContainsKey(id)
        let place = Math.Min(Array.IndexOf(row.rewardIds, id), row.rewardGoals.Length - 1)
        select new EmergencyRewardModel(row.rewardGoals[place], data.emergencyRewards[id]),
    ];

    public IEnumerable<EmergencyRewardModel> UnlockedRewards => Rewards.Where(IsUnlocked);
    public bool AnyRewardAchieved => Rewards.Any(IsUnlocked);
    public int PatientsGoal => row.rewardGoals[^1];
    public int RemainingPatientsToHeal => Math.Max(0, PatientsGoal - healedPatients);
    public int RemainingPatientsToFetch => Math.Max(0, PatientsGoal - fetchedPatients);

    /// <summary>What all of them are in trouble for.</summary>
    public string Disease => row.room;

    /// <summary>It promises a skill that the game doesn't have.</summary>
    public bool HasLockedRewards
    {
        get
        {
            foreach (var reward in Rewards)
            {
                if (reward.StaticModel is not { resource: eEmergencyRewardType.SKILL or eEmergencyRewardType.SKILL_CHARGE } skill
                    || skills.Find(skill.externalId) is not null) continue;
                world.Log.Error($"Could not find skill with id {skill.externalId}");
                return true;
            }
            return false;
        }
    }

    public bool IsUnlocked(EmergencyRewardModel reward) => reward.PatientsGoal <= healedPatients;

    internal void StartDelay(int delay, IGlobalsSystem globals)
    {
        remainingDelayDuration = delay;
        SynchronizeDelay = world.Random.Float(
            globals.GetFloat(EVENTS_SYNCHRONIZE_MIN_DELAY), globals.GetFloat(EVENTS_SYNCHRONIZE_MAX_DELAY));
        ResetSynchronizeDelay();
        State = eEmergencyState.DELAYED;
    }

    internal void ResetSynchronizeDelay() => remainingSynchronizeDelay = SynchronizeDelay;

    internal void StartEmergency()
    {
        remainingDelayDuration = 0;
        remainingDuration = row.duration;
        healedPatients = 0;
        fetchedPatients = 0;
        unassignedPatients = PatientsGoal;
        State = eEmergencyState.RUNNING;
    }

    /// <summary>For one who has gone home unserved.</summary>
    internal void FetchAnother()
    {
        fetchedPatients = fetchedPatients - 1;
        unassignedPatients = unassignedPatients + 1;
    }

    internal void FinishEmergency()
    {
        remainingDuration = 0;
        State = eEmergencyState.FINISHED;
    }
}
