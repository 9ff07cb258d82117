using System.Numerics;
using Newtonsoft.Json;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

/// <summary>The lawyers, as they are saved.</summary>
public sealed class LawyersSystemPersistentModel
{
    public List<LawyerPersistentModel> hiredLawyers = [];
    public LawyerDraftSystemPersistentModel lawyerDraft = new();
}

/// <summary>A lawyer that was drawn: the recipe of her gifts, and the number by which the server knows her.</summary>
public sealed class LawyerGachaPrizeModel : GachaPrizesModel
{
    public string exchangeId = "";

    [JsonIgnore] public string DraftPrefix => json ?? "";
}

/// <summary>Who works here as a lawyer, and in which office. Candidates are people too, but not in the roster.</summary>
public sealed class LawyersSystem(
    PaxPeopleSystem people, IZonesSystem zones, AttributeGenerator attributes, IGlobalsSystem globals,
    PaxStatisticsService statistics, IAnalyticsProvider analytics, PaxGameStaticModel data, UserModel player, World world)
{
    [NeedsRow("people")] public const string LAWYER_STATIC_ID = "LAWYER";

    [Inject] private readonly LawyerDraftSystem _draft = null!;
    [Inject] private readonly IGameplayEventsListener _events = null!;
    [Inject] private readonly LawyerHiringSystem _hiring = null!;
    [Inject] private readonly IResourcesEffectsService _effects = null!;
    private readonly OrderedDictionary<int, LawyerController> _hired = [];

    /// <summary>Somebody came or went, has another office, or has learned something.</summary>
    public event Action? RosterChanged;

    public IReadOnlyList<LawyerController> HiredLawyers => _hired.Values;
    public bool CanHireMoreLawyers => _hired.Count < GetLawyerCapacity();
    public int GetLawyerCapacity() => globals.GetInt(BASE_DOCTOR_CAPACITY);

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

    /// <summary>A server may give no numbers: then it is whoever came last.</summary>
    public LawyerController? FindLawyerByExchangeId(string exchangeId) =>
        _hired.Values.LastOrDefault(lawyer => lawyer.LawyerModel.exchangeId == exchangeId);

    /// <summary>Outside the roster, with gifts by a recipe.</summary>
    public LawyerController? CreateLawyerForDraft(string draftPrefix, bool isMerchant = false)
    {
        if (people.CreateController(LAWYER_STATIC_ID) is not LawyerController lawyer) return null;
        var model = lawyer.paxModel;
        lawyer.AssignVisualNameAndGenderId();
        for (var first = model.visualId; Others.Any(other => other.paxModel.visualId == model.visualId);)
        {
            model.visualId = 0;
            lawyer.AssignVisualNameAndGenderId();
            if (model.visualId == first) break; // All faces are taken.
        }
        var names = globals.GetInt(MAX_NAMES) - 1;
        for (var left = names; left > 0 && Others.Any(other => other.GetName() == lawyer.GetName()); left--)
            model.nameId = model.nameId % names + 1;
        lawyer.LawyerModel.AssignAttributes(attributes.GenerateAttributesFromDraftPrefix(draftPrefix, isMerchant));
        return lawyer;
    }

    /// <summary>A player tells his lawyers and those who apply apart by their faces and names.</summary>
    private IEnumerable<LawyerController> Others => _hired.Values.Concat(_draft.DraftCandidates.Select(one => one.candidate));

    public bool AddLawyer(LawyerController lawyer, bool ignoreCapacityLimit)
    {
        if (!ignoreCapacityLimit && !CanHireMoreLawyers) return false;
        Welcome(lawyer, new HireLawyerEvent(lawyer.LawyerModel.rarity));
        return true;
    }

    /// <summary>Prizes ignore the limit: nobody is turned away at the door.</summary>
    public void CreateLawyersFromGacha(eRarity rarity, IEnumerable<LawyerGachaPrizeModel> prizes)
    {
        foreach (var prize in prizes)
        {
            if (CreateLawyerForDraft(prize.DraftPrefix) is not { } lawyer) continue;
            lawyer.LawyerModel.exchangeId = prize.exchangeId;
            lawyer.LawyerModel.baseSalary = _hiring.GetGachaLawyerSalary(lawyer);
            Welcome(lawyer, new HireGachaLawyerEvent(lawyer.LawyerModel.rarity, rarity));
        }
    }

    /// <summary>Whoever came as a prize leaves rosettes behind.</summary>
    public int GetTokensForFiringLawyer(LawyerController lawyer) =>
        (data.GetConfiguration() as PaxConfigurationStaticModel)?.FireLawyerTokens
            .GetValueOrDefault($"{lawyer.LawyerModel.rarity}".ToLowerInvariant()) ?? 0;

    public bool Teach(LawyerController lawyer, AttributeModel gift)
    {
        if (!lawyer.TryAddAttribute(gift)) return false;
        TellChange();
        return true;
    }

    /// <summary>Takes her out of her office and off the roster. A candidate was never on it.</summary>
    public void FireLawyer(LawyerController lawyer)
    {
        if (_hired.ContainsKey(lawyer.model.id))
        {
            lawyer.LawyerModel.hired = false;
            FreeLawyerFromCurrentOffice(lawyer);
            _hired.Remove(lawyer.model.id);
            if (lawyer.LawyerModel.FromGacha) Refund(lawyer);
            TellChange();
        }
        people.Remove(lawyer);
    }

    private void Refund(LawyerController lawyer)
    {
        var tokens = GetTokensForFiringLawyer(lawyer);
        _effects.AddCurrencyAnimatedFromUiPoint(eResourceType.TOKENS, tokens, Vector2.Zero);
        analytics.SendEvent(new ResourceEvent(ResourceEvent.EType.Addition, "FireMedic", $"{lawyer.LawyerModel.rarity}", tokens,
            CurrencyService.TOKEN_CURRENCY));
    }

    /// <summary>Of the offices that lack somebody, the one that earns most with her.</summary>
    public OfficeRoomController? FindDeskFor(LawyerController lawyer) => zones.All<OfficeRoomController>()
        .Where(office => office is { IsBuilt: true, Lawyer: null }).MaxBy(office => office.GetBaseReward() * (1 + lawyer.GetWorthIn(office)));

    /// <summary>Whoever had the office stays hired, without one.</summary>
    public void AssignLawyerToOffice(LawyerController lawyer, OfficeRoomController office)
    {
        if (office.Lawyer == lawyer) return;
        FreeLawyerFromCurrentOffice(lawyer);
        FreeLawyerFromOffice(office);
        AssociateLawyerToOffice(lawyer, office, isFromLoad: false);
        TellChange();
    }

    /// <summary>
    /// Her old office is free at once; she comes to the new one a frame later, when all there has been put in order. A save in
    /// between finds her in the new one already.
    /// </summary>
    public void ReAssignLawyerToOffice(LawyerController lawyer, OfficeRoomController office)
    {
        if (office.Lawyer == lawyer) return;
        FreeLawyerFromCurrentOffice(lawyer);
        lawyer.paxModel.associatedZoneId = office.model.id;
        world.Loop.Start(async () =>
        {
            await world.Loop.NextFrame();
            if (Find(lawyer.model.id) == lawyer && lawyer.paxModel.associatedZoneId == office.model.id) AssignLawyerToOffice(lawyer, office);
        });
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
        TellChange();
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
        TellChange();
    }

    /// <summary>Makes a lawyer again from her record: at her desk, and in the middle of her case, if she was.</summary>
    public LawyerController? CreateLawyerFromPersistentModel(LawyerPersistentModel record)
    {
        if (people.CreateController(LAWYER_STATIC_ID) is not LawyerController lawyer) return null;
        lawyer.LoadPersistentData(record);
        if ((player as PaxUserModel)?.LawyerExchangeIds.Contains(record.exchangeId) != true) lawyer.LawyerModel.exchangeId = "";
        if (zones.Find(record.associatedZoneId) is not OfficeRoomController { Lawyer: null } office) return lawyer;
        AssociateLawyerToOffice(lawyer, office, isFromLoad: true);
        if (record.job is { } job && office.HasClient) office.StartJobFromPersistentModel(job);
        return lawyer;
    }

    /// <summary>Whoever fails to hear it keeps nobody from leaving or moving.</summary>
    private void TellChange() => world.Log.Tell(RosterChanged, static listener => listener(), "A change among the lawyers");

    private void Welcome(LawyerController lawyer, PaxEvent told)
    {
        lawyer.LawyerModel.hired = lawyer.LawyerModel.hiredThisSession = true;
        _hired.Add(lawyer.model.id, lawyer);
        statistics.OnLawyerHired();
        _events.OnLawyerHired();
        analytics.SendEvent(told);
        TellChange();
    }

    private void AssociateLawyerToOffice(LawyerController lawyer, OfficeRoomController office, bool isFromLoad)
    {
        lawyer.LawyerModel.fromSave = isFromLoad;
        var waitsInHall = lawyer.BaseView is not null;
        lawyer.SpawnInWorld();
        if (waitsInHall) lawyer.Fsm?.Enable();
        else if (isFromLoad) lawyer.PlaceAtDesk(office);
        else zones.All<ReceptionController>().FirstOrDefault()?.PlaceAtEntry(lawyer);
        lawyer.AssociatedZone.AssociateZone(office, callAssociateEvent: true);
        office.AssociateLawyer(lawyer);
    }
}
