using Pax.Engine;
using Torvane.People.Secondary;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.People;

/// <summary>
/// Somebody of the practice: client, lawyer, courier or animal. They differ in looks, and in the graph that drives them.
/// </summary>
public class PaxPeopleController : PeopleController
{
    [Inject] private readonly PeopleLooks _looks = null!;
    [Inject] private readonly PeopleRequestsService _requests = null!;
    [Inject] private readonly PaxPeopleQueueTimeOutService _timeOuts = null!;
    [Inject] private readonly PeopleSigns _signs = null!;
    [Inject] private readonly IGlobalsSystem _globals = null!;
    private AlertBubbleView? _alert;
    private Motion? _trouble;

    public PaxPeopleModel paxModel => (PaxPeopleModel)model;
    public PaxPeopleView? View => BaseView as PaxPeopleView;

    public PeopleSlotSubController Slot { get; private set; } = null!;
    public PeopleRequestsSubController Requests { get; private set; } = null!;
    public PeopleQueueSubController Queue { get; private set; } = null!;
    public PeopleAssociatedZoneSubController AssociatedZone { get; private set; } = null!;

    /// <summary>None once the person is gone.</summary>
    public PaxPeopleZoneTimedJobSubController? ZoneTimedJob { get; private set; }

    /// <summary>Where signs float, over the head.</summary>
    public SceneObject? AlertAnchor => View?.VisualData?.AlertTransform;

    public void ShowAlert(eAlertType type) => TryShow(anchor =>
    {
        _alert ??= _signs.Alerts.Spawn();
        _alert?.Follow(anchor);
        _alert?.Show(type);
    });

    /// <summary>
    /// Shows over the person why a client leaves angry or a guest needs help; a tap on it leads to the cure. Ignored while another
    /// one is shown.
    /// </summary>
    public void ShowTrouble(eAlertType type, Action cure, eAlertType where = eAlertType.UNKNOWN, float seconds = 5) => TryShow(anchor =>
    {
        if (_trouble is not { IsActive: true }) _trouble = _signs.ShowTrouble(anchor, type, cure, where, seconds);
    });

    public void HideAlert()
    {
        _alert?.Hide();
        _trouble?.Kill();
    }

    /// <param name="attachToPerson">It goes along; else it stays where the person is now.</param>
    public void ShowMoneyFx(bool attachToPerson = true) => TryShow(anchor => _signs.ShowMoney(anchor, attachToPerson));

    /// <inheritdoc cref="ShowMoneyFx"/>
    public void ShowHeartFx(bool attachToPerson = true) => TryShow(anchor => _signs.ShowHeart(anchor, attachToPerson));

    /// <summary>A sign that fails keeps nobody from their way.</summary>
    private void TryShow(Action<SceneObject> show)
    {
        if (AlertAnchor is not { } anchor) return;
        try { show(anchor); }
        catch (Exception exception) { World.Log.ErrorOnce(exception, "The signs over people"); }
    }

    /// <summary>Out of the line of the zone that the person belongs to, if they stand in it.</summary>
    public void LeaveQueue()
    {
        if (AssociatedZone.AssociatedZone is IQueueZone zone
            && zone.GetZoneQueueSubController() is { } queue && queue.IsEnqueued(Queue))
            queue.ForceExit(Queue);
    }

    public void RestartFSM() => SendEvent(PeopleEvents.RESTART);
    public string GetName() => World.Texts.Get($"EM_{paxModel.gender}_NAME_{paxModel.nameId:00}", "EMPLOYEES");

    /// <summary>Whoever has no look yet gets the next one of their kind, and a name.</summary>
    public void AssignVisualNameAndGenderId()
    {
        if (paxModel.visualId == 0) AssignSpecificVisualId(_looks.SelectPrefabSuffix(paxModel.PeopleType));
        AssignGender();
    }

    /// <summary>0 leaves the choice for later.</summary>
    public void AssignSpecificVisualId(int visual)
    {
        paxModel.visualId = visual;
        paxModel.nameId = World.Random.Int(1, _globals.GetInt(MAX_NAMES));
    }

    /// <summary>Look and name by one number, as a season's case knows its client.</summary>
    public void AssignSpecificVisualAndName(int number)
    {
        paxModel.visualId = number;
        paxModel.nameId = number;
        AssignGender();
    }

    public void AssignGender()
    {
        if (paxModel.visualId > 0) paxModel.gender = _looks.GenderOf(paxModel.PeopleType, GetVisualSuffix());
    }

    public PaxPeoplePersistentModel GeneratePersistentData()
    {
        var record = GeneratePersistentDataInternal();
        record.staticId = paxModel.paxStaticModel.id;
        record.associatedZoneId = paxModel.associatedZoneId;
        record.visualId = paxModel.visualId;
        record.nameId = paxModel.nameId;
        return record;
    }

    /// <summary>If the saved look no longer exists, the person gets another one, or nobody would see them.</summary>
    public void LoadPersistentData(PaxPeoplePersistentModel record)
    {
        paxModel.visualId = record.visualId;
        paxModel.nameId = record.nameId;
        if (record.visualId != 0 && !PeopleLooks.Has(paxModel.PeopleType, record.visualId))
            AssignSpecificVisualId(_looks.SelectPrefabSuffix(paxModel.PeopleType));
        paxModel.associatedZoneId = record.associatedZoneId;
        AssignGender();
        LoadPersistentDataInternal(record);
    }

    /// <summary>The number of the person's look. The table may give one look to all people of a row.</summary>
    protected virtual string GetVisualSuffix()
    {
        if (paxModel.paxStaticModel.visualSuffix is { Length: > 0 } fixedLook) return fixedLook;
        if (paxModel.visualId == 0) AssignSpecificVisualId(_looks.SelectPrefabSuffix(paxModel.PeopleType));
        return $"{paxModel.visualId:00}";
    }

    protected virtual PaxPeoplePersistentModel GeneratePersistentDataInternal() => new();
    protected virtual void LoadPersistentDataInternal(PaxPeoplePersistentModel record) { }

    protected override void InitializeInternal()
    {
        Slot = new PeopleSlotSubController(this);
        Requests = new PeopleRequestsSubController(this, _requests);
        Queue = new PeopleQueueSubController(this, _timeOuts);
        AssociatedZone = new PeopleAssociatedZoneSubController(this);
        ZoneTimedJob = new PaxPeopleZoneTimedJobSubController(this);
    }

    protected override void SpawnInWorldInternal()
    {
        if (View is not { } view) return;
        Fsm?.SetReferences(this);
        SendEvent(PeopleEvents.INITIALIZE);
        view.ShowVisual(GetVisualSuffix());
        if (view.VisualData is { } visual) paxModel.gender = visual.Gender;
    }

    /// <summary>Views and zones may be gone by then: the city closes before the last people leave.</summary>
    protected override void DisposeInternal()
    {
        Slot.FreeCurrentSlot();
        Requests.Dispose();
        AssociatedZone.FreeZone();
        ZoneTimedJob?.Dispose();
        ZoneTimedJob = null;
        if (_alert is not null) _signs.Alerts.Despawn(_alert);
        _alert = null;
        _trouble?.Kill();
    }
}
