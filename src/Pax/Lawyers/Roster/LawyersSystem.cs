using Autofac;
using Pax.Engine;
using Torvane.Globals;

namespace Torvane.Pax.Lawyers;

/// <summary>The lawyers, as they are saved.</summary>
public sealed class LawyersSystemPersistentModel
{
    public List<LawyerPersistentModel> hiredLawyers = [];
    public LawyerDraftSystemPersistentModel lawyerDraft = new();
}

/// <summary>Who works here as a lawyer, and in which office. Candidates are people too, but not in the roster.</summary>
public sealed class LawyersSystem(PaxPeopleSystem people, IZonesSystem zones, AttributeGenerator attributes, IGlobalsSystem globals)
{
    public const string LAWYER_STATIC_ID = "LAWYER";

    [Inject] private readonly LawyerDraftSystem _draft = null!;
    [Inject] private readonly IGameplayEventsListener _events = null!;
    [Inject] private readonly PaxStatisticsService _statistics = null!;
    private readonly OrderedDictionary<int, LawyerController> _hired = [];

    /// <summary>Somebody came or went, or has another office.</summary>
    public event Action? RosterChanged;

    public IReadOnlyList<LawyerController> HiredLawyers => _hired.Values;
    public bool CanHireMoreLawyers => _hired.Count < GetLawyerCapacity();
    public int GetLawyerCapacity() => globals.GetInt(MiradorGlobalsConstants.BASE_DOCTOR_CAPACITY);

    public void Initialize()
    {
        _hired.Clear();
        _draft.Initialize();
    }

    public void Dispose()
    {
        _draft.Dispose();
        _hired.Clear();
    }

    public void Tick(float deltaTime) => _draft.Tick(deltaTime);
    public LawyerController? Find(int id) => _hired.GetValueOrDefault(id);

    /// <summary>Outside the roster, with gifts by a recipe.</summary>
    public LawyerController? CreateLawyerForDraft(string draftPrefix, bool isMerchant = false)
    {
        if (people.CreateController(LAWYER_STATIC_ID) is not LawyerController lawyer) return null;
        lawyer.AssignVisualNameAndGenderId();
        lawyer.LawyerModel.AssignAttributes(attributes.GenerateAttributesFromDraftPrefix(draftPrefix, isMerchant));
        return lawyer;
    }

    public bool AddLawyer(LawyerController lawyer, bool ignoreCapacityLimit)
    {
        if (!ignoreCapacityLimit && !CanHireMoreLawyers) return false;
        _hired.Add(lawyer.model.id, lawyer);
        _statistics.OnLawyerHired();
        _events.OnLawyerHired();
        RosterChanged?.Invoke();
        return true;
    }

    public void FireLawyer(LawyerController lawyer)
    {
        if (_hired.ContainsKey(lawyer.model.id))
        {
            lawyer.LawyerModel.hired = false;
            FreeLawyerFromCurrentOffice(lawyer);
            _hired.Remove(lawyer.model.id);
            RosterChanged?.Invoke();
        }
        people.Remove(lawyer);
    }

    /// <summary>Whoever had the office stays hired, without one.</summary>
    public void AssignLawyerToOffice(LawyerController lawyer, OfficeRoomController office)
    {
        if (office.Lawyer == lawyer) return;
        FreeLawyerFromCurrentOffice(lawyer);
        FreeLawyerFromOffice(office);
        AssociateLawyerToOffice(lawyer, office, isFromLoad: false, callAssociateEvent: true);
        RosterChanged?.Invoke();
    }

    public void FreeLawyerFromCurrentOffice(LawyerController lawyer)
    {
        if (lawyer.Office is { } office) FreeLawyerFromOffice(office);
    }

    public void FreeLawyerFromOffice(OfficeRoomController office)
    {
        if (office.Lawyer is not { } lawyer) return;
        lawyer.AssociatedZone.FreeZone();
        office.OnLawyerFired();
        lawyer.Slot.FreeCurrentSlot();
        lawyer.DespawnFromWorld();
        RosterChanged?.Invoke();
    }

    public LawyersSystemPersistentModel GeneratePersistentData() => new()
    {
        hiredLawyers = [.. _hired.Values.Select(lawyer => (LawyerPersistentModel)lawyer.GeneratePersistentData())],
        lawyerDraft = _draft.GeneratePersistentData(),
    };

    public void LoadPersistentData(LawyersSystemPersistentModel model)
    {
        foreach (var record in model.hiredLawyers)
        {
            if (CreateLawyerFromPersistentModel(record) is not { } lawyer) continue;
            lawyer.LawyerModel.hired = true;
            _hired.Add(lawyer.model.id, lawyer);
        }
        _draft.LoadPersistentData(model.lawyerDraft);
        RosterChanged?.Invoke();
    }

    /// <summary>At her desk, and in the middle of her case, if she was.</summary>
    public LawyerController? CreateLawyerFromPersistentModel(LawyerPersistentModel record)
    {
        if (people.CreateController(LAWYER_STATIC_ID) is not LawyerController lawyer) return null;
        lawyer.LoadPersistentData(record);
        if (zones.Find(record.associatedZoneId) is not OfficeRoomController { Lawyer: null } office) return lawyer;
        AssociateLawyerToOffice(lawyer, office, isFromLoad: true, callAssociateEvent: true);
        if (record.job is { } job && office.HasClient) office.StartJobFromPersistentModel(job);
        return lawyer;
    }

    private void AssociateLawyerToOffice(LawyerController lawyer, OfficeRoomController office, bool isFromLoad, bool callAssociateEvent)
    {
        lawyer.LawyerModel.fromSave = isFromLoad;
        lawyer.SpawnInWorld();
        if (isFromLoad) lawyer.PlaceAtDesk(office);
        else zones.All<ReceptionController>().FirstOrDefault()?.PlaceAtEntry(lawyer);
        lawyer.AssociatedZone.AssociateZone(office, callAssociateEvent);
        office.AssociateLawyer(lawyer, isFromLoad);
    }
}

public sealed class LawyersModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(LawyersSystem), typeof(LawyerDraftSystem), typeof(AttributeGenerator), typeof(AttributeDailyDraft),
            typeof(LawyerHiringSystem), typeof(PaxBalanceService)).SingleInstance();
        builder.RegisterInstance(new PeopleMind(ePaxPeopleType.LAWYER, 2, () => new LawyerGraph()));
        builder.JoinGame<LawyersSystem>(s => s.Initialize(), (s, seconds) => s.Tick(seconds), s => s.Dispose());
        builder.JoinGame<AttributeDailyDraft>(s => s.Initialize());
        builder.JoinGame<PaxBalanceService>(s => s.Initialize(), (s, seconds) => s.Tick(seconds));
        builder.JoinSave<LawyersSystem>("lawyers",
            (s, root) => root.lawyers = s.GeneratePersistentData(), (s, root) => s.LoadPersistentData(root.lawyers));
        builder.JoinSave<AttributeDailyDraft>("attributeDraftSaveModel",
            (s, root) => root.attributeDraftSaveModel = s.GeneratePersistentModel(),
            (s, root) => s.LoadPersistentModel(root.attributeDraftSaveModel));
    }
}
