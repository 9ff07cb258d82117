using Pax.Engine;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Pets;

public enum eShelterPetProcessState { NO_PROCESS, STARTING, WAITING_ELEMENTS, PROCESSING }

/// <summary>A guest's stay in an area: on the way to a place there, waiting for a portion, and served.</summary>
public sealed class ShelterPetProcessSubController(ShelterPetController pet) : ITimedJobEventsListener
{
    public const int NeverStarted = -1;

    private const int MostTries = 3;

    [Inject] private readonly IZonesSystem _zones = null!;
    [Inject] private readonly ITimedJobsSystem _timedJobs = null!;
    [Inject] private readonly ShelterEventsListener _listener = null!;
    [Inject] private readonly PaxBonusesService _bonuses = null!;
    [Inject] private readonly SkillService _skills = null!;
    [Inject] private readonly ITimeProvider _serverTime = null!;
    [Inject] private readonly World _world = null!;

    private ITimedJobSpeedFactorService? _speed;
    private int _tries;
    private bool _isDisposed;

    public eShelterPetProcessState State { get; private set; }
    public string? ProcessZoneId { get; private set; }
    public int StartProcessTimestamp { get; private set; } = NeverStarted;
    public TimedJobController? Job { get; private set; }

    public bool IsRequestingMaterials => State == eShelterPetProcessState.WAITING_ELEMENTS;
    public float Progress => Job?.Progress ?? 0;

    /// <summary>Names the wait, also after a restart: each guest has a basket of its own.</summary>
    public string WaitId => $"{ProcessZoneId}_{pet.PetModel.HomeZoneId}";

    /// <summary>Seconds that the player waits.</summary>
    public float RemainingTimeUnscaled =>
        Job is { } job && _speed is { } speed ? (job.model.duration - job.model.timeElapsed) / speed.GetSpeedFactor() : 0;

    /// <summary>What the guest waits for.</summary>
    public eAlertType Alert => Need switch
    {
        eShelterPetRequirements.FOOD => eAlertType.PET_FOOD,
        eShelterPetRequirements.BATH => eAlertType.PET_BATH,
        eShelterPetRequirements.TOYS => eAlertType.PET_TOYS,
        _ => eAlertType.UNKNOWN,
    };

    private ShelterAreaZoneController? Area => ProcessZoneId is { } id ? _zones.Find(id) as ShelterAreaZoneController : null;
    private eShelterPetRequirements Need => NeedOf(Area);

    /// <summary>What an area is for.</summary>
    public static eShelterPetRequirements NeedOf(ShelterAreaZoneController? area) =>
        Enum.TryParse<eShelterPetRequirements>(area?.DocumentId, out var need) ? need : eShelterPetRequirements.UNKNOWN;

    public void StartProcess(string zoneId)
    {
        if (State != eShelterPetProcessState.NO_PROCESS) return;
        (State, ProcessZoneId, StartProcessTimestamp, _tries) =
            (eShelterPetProcessState.STARTING, zoneId, _serverTime.Time, 0);
        _listener.OnPetAssignedToSlot(pet, zoneId);
    }

    /// <summary>The guest is in its place.</summary>
    public void StartMaterialRequest()
    {
        if (State != eShelterPetProcessState.STARTING) return;
        State = eShelterPetProcessState.WAITING_ELEMENTS;
        _listener.OnPetArrivesToSlot(pet);
    }

    /// <summary>No place there was free. False when it is not worth another try: then the guest is at home.</summary>
    public bool TryAgain()
    {
        if (State == eShelterPetProcessState.NO_PROCESS) return false;
        if (++_tries < MostTries) return true;
        Leave();
        _listener.OnPetAbortedProcessing(pet);
        return false;
    }

    public void OnMaterialsDelivered()
    {
        if (State != eShelterPetProcessState.WAITING_ELEMENTS || Area is not { } area) return;
        State = eShelterPetProcessState.PROCESSING;
        pet.HideAlert();
        if (_world.Random.Succeeds(_bonuses.GetInstantJobChance(area.Id)))
        {
            OnProcessFinished();
            return;
        }
        pet.TimedJob?.StartJob(CreateJob(area));
        pet.SendEvent(PeopleEvents.JOB_STARTED);
        _listener.OnPetStartedProcessing(pet);
    }

    /// <summary>The player calls the guest back: nothing is served.</summary>
    public void StopProcess()
    {
        if (State is not (eShelterPetProcessState.WAITING_ELEMENTS or eShelterPetProcessState.PROCESSING)) return;
        pet.TimedJob?.Cancel();
        Leave();
        _listener.OnPetAbortedProcessing(pet);
    }

    public void OnJobStarted(TimedJobController job)
    {
        Job = job;
        pet.TimedJob?.OnJobStarted(job);
    }

    public void OnJobProgress(TimedJobController job) => pet.TimedJob?.OnJobProgress(job);

    public void OnJobFinished(TimedJobController job)
    {
        if (_isDisposed) return;
        pet.TimedJob?.OnJobFinished(job);
        if (State == eShelterPetProcessState.PROCESSING) OnProcessFinished();
    }

    /// <summary>Whoever leaves half-way has not been served.</summary>
    public void Dispose()
    {
        if (_isDisposed) return;
        _isDisposed = true;
        if (State == eShelterPetProcessState.PROCESSING) pet.TimedJob?.FinishJob();
        State = eShelterPetProcessState.NO_PROCESS;
        ProcessZoneId = null;
        Job = null;
        _speed = null;
    }

    public ShelterPetProcessSaveModel GenerateProcessSaveModel()
    {
        var save = new ShelterPetProcessSaveModel { state = State };
        if (State == eShelterPetProcessState.PROCESSING && Job is { } job) save.timedJob = job.Save();
        if (State != eShelterPetProcessState.NO_PROCESS)
        {
            save.zoneId = ProcessZoneId ?? "";
            save.startProcessTimestamp = StartProcessTimestamp;
        }
        return save;
    }

    /// <summary>The work takes as long as it does today; it may be over at once.</summary>
    public void Load(ShelterPetProcessSaveModel save)
    {
        State = save.state;
        StartProcessTimestamp = save.startProcessTimestamp;
        ProcessZoneId = save.state == eShelterPetProcessState.NO_PROCESS ? null : save.zoneId;
        if (State != eShelterPetProcessState.PROCESSING || Area is not { } area) return;
        var job = CreateJob(area);
        pet.TimedJob?.CurrentJob = job;
        job.Load(save.timedJob);
    }

    private TimedJobController CreateJob(ShelterAreaZoneController area)
    {
        _speed = new PaxZoneTimedJobSpeedFactorService(area, _bonuses, _skills, eSkillType.POWER_COOKIE);
        return _timedJobs.CreateWithSpeedFactor(
            area.model.GetJobDuration(area.model.level) * pet.PetModel.JobDurationMultiplier, [], _speed, this);
    }

    private void OnProcessFinished()
    {
        var need = Need;
        if (need == eShelterPetRequirements.UNKNOWN)
            _world.Log.Error($"could not parse {Area?.DocumentId} to eShelterPetRequirements");
        Leave();
        pet.Requirements.DecreaseRequirement(need, 1);
        _listener.OnPetFinishedProcessing(pet, need);
    }

    private void Leave()
    {
        State = eShelterPetProcessState.NO_PROCESS;
        ProcessZoneId = null;
        Job = null;
        _speed = null;
        pet.SetState(eShelterPetState.IN_SHELTER);
        pet.SendEvent(PeopleEvents.JOB_FINISHED);
    }
}
