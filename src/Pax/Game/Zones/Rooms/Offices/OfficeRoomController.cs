using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>
/// Where money is made: a client with an animal, the lawyer who works here, and the papers that their case needs. Once all is
/// there the office begins the work by itself.
/// </summary>
public sealed class OfficeRoomController(PaxZoneModel model)
    : BaseRoomController(model), IGifted, IQueueZone, IPaxJobDurationZone, IDeliveryAssignmentRequester
{
    public const int EMERGENCY_QUEUE_CAPACITY = 10;

    [Inject] private readonly ProcedureFeatureService _procedures = null!;
    [Inject] private readonly IClientEventsListener _clientEvents = null!;
    [Inject] private readonly IOfficeRoomEventsListener _officeEvents = null!;
    [Inject] private readonly ZoneSigns _signs = null!;
    [Inject] private readonly SkillService _skills = null!;
    private TroubleSign? _vacancy;
    private PaxZoneTimedJobSpeedFactorService _speed = null!;

    public LawyerController? Lawyer { get; private set; }
    public ClientController? Client { get; private set; }

    /// <summary>Guests in trouble and their carers: they go first.</summary>
    public ZoneQueueSubController EmergencyQueue { get; private set; } = null!;

    /// <summary>The client's case has been opened, so papers may come.</summary>
    public bool CanRequestDocuments { get; private set; }

    /// <summary>This case needs none.</summary>
    public bool SkipDocuments { get; private set; }
    public float TimeWaiting { get; private set; }

    public string Id => model.id;
    public string ProcedureType => model.template.procedureType;
    public SceneObject? Transform => View?.Object;
    public bool HasClient => Client is not null;
    public bool IsLawyerAvailable => Lawyer is not null;
    public bool IsWorkingOnProcedure => Lawyer?.ZoneTimedJob?.CurrentJob is not null;

    public override void Initialize()
    {
        base.Initialize();
        _speed = new PaxZoneTimedJobSpeedFactorService(this, _bonuses, _skills, eSkillType.INSTANT_WORK);
        var conditions = new EmergenciesZoneQueueConditionsController();
        EmergencyQueue = new ZoneQueueSubController(conditions, _world.Log);
        conditions.SetQueue(EmergencyQueue);
    }

    public override void Dispose()
    {
        base.Dispose();
        EmergencyQueue.UnbindView();
        if (_vacancy is not null) _signs.Troubles.Despawn(_vacancy);
        _vacancy = null;
    }

    public bool CanRequestClient() => IsBuilt && IsLawyerAvailable && !HasClient;

    /// <summary>The cheap questions first: each frame every office asks.</summary>
    public bool CanStartProcedure() => CanRequestDocuments && HasClient && IsLawyerAvailable && !IsWorkingOnProcedure && IsBuilt
        && _procedures.HasAllRequiredDocuments(this);

    /// <summary>At a busy office only as many wait as there are free chairs.</summary>
    public bool CanAcceptClientInQueue() =>
        IsBuilt && (CanRequestClient() || Queue is { IsOpen: true, IsFull: false } && HasFreeSlot(eSlotType.Waiting));

    /// <summary>It calls the next client before anybody in the line loses patience.</summary>
    public override void Tick(float deltaTime)
    {
        if (HasClient) TimeWaiting += deltaTime;
        if (CanRequestClient()) (EmergencyQueue.Length > 0 ? EmergencyQueue : Queue).TryToDequeue();
        else if (CanStartProcedure()) StartProcedure();
        base.Tick(deltaTime);
    }

    /// <summary>The client is called, and the lawyer goes to meet him.</summary>
    public void AssociateNewClient(ClientController client)
    {
        AssociateClient(client);
        Lawyer?.SendEvent(PeopleEvents.CLIENT_READY);
    }

    /// <summary>Takes a client, without telling the lawyer: so one comes back from a save.</summary>
    public void AssociateClient(ClientController client)
    {
        Client = client;
        client.OnOfficeEnter();
        TimeWaiting = 0;
    }

    public void StartDocumentsRequest()
    {
        CanRequestDocuments = true;
        SkipDocuments = _procedures.CheckNoRequisitesProcedure(this);
        CheckDocumentsRequiredView();
    }

    /// <summary>The case is won: its money, a glad animal, and the way home. Whatever fails, nobody is paid for twice.</summary>
    public void ProcessClient()
    {
        try
        {
            Pay(GetReward());
            _officeEvents.OnOfficeProcedureFinished(this);
        }
        finally
        {
            Client?.PetManagement.Pet?.Treatment.FinishTreatment();
            MakeClientLeave();
            Storage.RemoveAllElements();
        }
    }

    public void MakeClientLeave()
    {
        if (Client is not { } client) return;
        ResetOffice();
        client.OnOfficeLeave();
    }

    /// <summary>Forgets the client and drops his case. Telling him is up to the caller.</summary>
    public void ResetOffice()
    {
        Lawyer?.Requests.CancelRequest();
        Lawyer?.ZoneTimedJob?.CancelCurrentJob();
        TimeWaiting = 0;
        Client = null;
        CanRequestDocuments = false;
        Storage.RemoveAllElements();
    }

    /// <summary>Some bonuses have clients pay a part already when they join the line.</summary>
    public void CheckAdditionalReward(ClientController client)
    {
        var share = _bonuses.GetAdditionalPercentageProfitOnAssignClient(ProcedureType, model.id);
        if (share <= 0) return;
        _currencies.MoneyController.AddAmount(share * GetReward());
        client.ShowMoneyFx();
    }

    public float GetAttributeBonus(string stat) => Lawyer?.GetAttributeBonus(stat) ?? 0;

    public void AssociateLawyer(LawyerController? lawyer)
    {
        if (lawyer is null) return;
        Lawyer = lawyer;
        CheckLawyerNeededView();
    }

    /// <summary>The client hears of it last: by then nobody here is busy with him any more.</summary>
    public void OnLawyerFired()
    {
        var client = Client;
        ResetOffice();
        Lawyer = null;
        CheckLawyerNeededView();
        client?.SendEvent(PeopleEvents.LAWYER_NOT_AVAILABLE);
    }

    public float GetProcedureDuration(bool includeInstantJobChance) =>
        _procedures.GetProcedureDuration(this, includeInstantJobChance);
    public float GetReward() => _procedures.GetProcedureReward(this);

    /// <summary>What its clients pay within so many seconds at most: for each case that can end by then.</summary>
    public float GetRewardWithin(float seconds)
    {
        if (!IsBuilt || Lawyer is null) return 0;
        var cases = seconds * _speed.GetSpeedFactor() / GetProcedureDuration(includeInstantJobChance: false);
        return MathF.Floor(cases + (Lawyer.ZoneTimedJob?.CurrentJob?.Progress ?? 0)) * GetReward();
    }

    public float GetBaseReward() => _procedures.GetBaseRewardForProcedure(this);
    public Dictionary<string, int> GetNeededDocuments() => _procedures.GetNeededDocuments(this);
    public float GetJobDuration() => GetProcedureDuration(includeInstantJobChance: true);

    /// <summary>The case is won at once, however much is left of it. False when nobody works on one.</summary>
    public bool TryFinishProcedureInstantly()
    {
        if (Lawyer?.ZoneTimedJob?.CurrentJob is not { } job) return false;
        job.Finish();
        return true;
    }

    public void StartJobFromPersistentModel(TimedJobSaveModel jobRecord) => CreateProcedureJob()?.Load(jobRecord);
    public bool HasFreeSlot(eSlotType slotType) => Slots.HasFreeSlot((int)slotType);

    public override Dictionary<string, StorageElementData> GetElementsToDisplay()
    {
        var needed = GetNeededDocuments();
        if (needed.Count > 0) _officeEvents.OnOfficeAddedMedicineRequirement(this);
        return needed.ToDictionary(pair => pair.Key, pair => new StorageElementData(pair.Value));
    }

    public override void OnBonusChanged(eBonusType type)
    {
        base.OnBonusChanged(type);
        if (type is eBonusType.LESS_MEDICINES or eBonusType.LESS_BANDAGES or eBonusType.LESS_TOOLS) CheckDocumentsRequiredView();
    }

    /// <summary>Over the room stands what is still missing.</summary>
    public void CheckDocumentsRequiredView()
    {
        if (!IsBuilt) return;
        StorageBubbles.SetAnimateIdle(true, DefaultBubble);
        StorageBubbles.Refresh();
    }

    protected override void OnStockChanged()
    {
        base.OnStockChanged();
        CheckDocumentsRequiredView();
    }

    /// <summary>Whoever has no patience of his own gives up at once in the line for emergencies, so it keeps no time.</summary>
    protected override void BindViewInternal(IZoneView view)
    {
        base.BindViewInternal(view);
        if (View?.Queue is not { } queue) return;
        EmergencyQueue.BindViewFromModel(new QueueModel(EMERGENCY_QUEUE_CAPACITY, 0), View.EmergencyQueue ?? queue);
        EmergencyQueue.Open();
    }

    protected override void RefreshZoneLogicInternal()
    {
        base.RefreshZoneLogicInternal();
        CheckLawyerNeededView();
    }

    private void Pay(float reward)
    {
        _currencies.MoneyController.AddAmount(reward);
        ShowMoneyFx(reward);
        _skills.EffectApplied(eSkillType.INSTANT_WORK);
        _skills.EffectApplied(eSkillType.GOLDEN_POOP);
        if (Client is not { } client) return;
        client.ShowMoneyFx();
        _clientEvents.OnClientLeftAttended(model.id, client);
    }

    private void StartProcedure()
    {
        CreateProcedureJob()?.Start();
        Client?.PetManagement.Pet?.Treatment.StartTreatment();
        _officeEvents.OnOfficeProcedureStarted(this);
    }

    private TimedJobController? CreateProcedureJob() =>
        Lawyer?.ZoneTimedJob is { } listener ? TimedJobs.CreateJobWithSpeedFactor(listener, 0, _speed) : null;

    private void CheckLawyerNeededView()
    {
        if (!IsBuilt || View is not { } view) return;
        if (_vacancy is null && !IsLawyerAvailable)
            _vacancy = _signs.Troubles.Spawn();
        if (IsLawyerAvailable) _vacancy?.Hide();
        else _vacancy?.Tell("staff", view.BuildPoint, () => _listener.OnZoneClicked(this));
    }
}

/// <summary>Whoever is first in the line must have arrived there.</summary>
public sealed class EmergenciesZoneQueueConditionsController : IZoneQueueConditionsController
{
    private ZoneQueueSubController? _queue;

    public bool ShouldDequeue => _queue?.queueController is { } line && PersonOf(line.FindFirstQueueElement())?.View?.IsMoving != true;

    public void SetQueue(ZoneQueueSubController queue) => _queue = queue;

    private static PaxPeopleController? PersonOf(IQueueElement? element) =>
        element as PaxPeopleController ?? (element as PeopleQueueSubController)?.Person;
}
