using System.Collections;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.People;

/// <summary>
/// Chooses an office for the case. If there is none yet he goes to its closed door, and home again: the player sees what to
/// build.
/// </summary>
public sealed class ClientOfficeJoinQueue : ClientFsmBaseAction
{
    public const string PatientSitsEvent = "PATIENT_SITS";

    [Inject] private readonly SeasonProceduresFeature _procedures = null!;
    [Inject] private readonly ITutorialsSystem _tutorialSystem = null!;

    protected override void OnEnter()
    {
        if (Office is { } own && own.Client == Client)
        {
            if (own.IsLawyerAvailable)
            {
                Tell(PeopleEvents.QUEUE_FINISH);
                return;
            }
            own.ResetOffice();
            Client.ClientModel.beingProcessed = false;
        }
        var isBack = IsFromSave;
        IsFromSave = false;
        if (ChooseOffice() is { } office) RunRoutine(Wait(office, isBack));
        else Tell(PeopleEvents.NO_OFFICE);
    }

    private OfficeRoomController? ChooseOffice() => _procedures.FindAvailableOffices(Client)
        .OrderByDescending(office => office.IsBuilt).ThenBy(office => office.Queue.Length).ThenBy(office => office.HasClient)
        .FirstOrDefault();

    private IEnumerator Wait(OfficeRoomController office, bool isBack)
    {
        _tutorialSystem.SendEvent(PatientSitsEvent);
        Client.ClientModel.ProcessStage = eClientProcessStage.OFFICE;
        Person.ShowAlert(AlertBubbleView.AlertOf(office));
        if (!Client.ClientModel.hasPaidDeposit) office.CheckAdditionalReward(Client);
        Client.ClientModel.hasPaidDeposit = true;
        var wait = new PersonWaitQueue(Person, office) { WaitSlot = eSlotType.Waiting, isBack = isBack };
        yield return wait.Execute();
        if (wait.HasSucceeded) Client.PetManagement.TeleportToTarget(playSameAnimation: true);
        else Tell(PeopleEvents.QUEUE_FAILED);
    }
}

public sealed class ClientIsAssociatedToOffice : ClientFsmBaseAction
{
    public GraphEvent? yes, yesAndIsCurrentClient, no;

    protected override void OnEnter() =>
        SendEvent(Office is null ? no : Client.ClientModel.beingProcessed ? yesAndIsCurrentClient : yes);
}

/// <summary>The lawyer comes to meet him, if she has nobody else; where they go from here is up to her.</summary>
public sealed class ClientAssociateToOffice : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        if (Person.AssociatedZone.AssociatedZone is not OfficeRoomController office)
            Fail("Tried to associate client to office but the current assigned zone is not an office: "
                + Person.paxModel.associatedZoneId);
        else if (!office.CanRequestClient()) Tell(PeopleEvents.LAWYER_NOT_AVAILABLE);
        else office.AssociateNewClient((ClientController)Person);
    }
}

/// <summary>His animal goes into the basket, he onto the chair before the desk.</summary>
public sealed class ClientDropPetInBed : PaxPeopleFsmBaseAction
{
    private ClientController Client => (ClientController)Person;

    protected override void OnEnter()
    {
        if (Person.AssociatedZone.AssociatedZone is not OfficeRoomController office)
        {
            Fail("Client is not associated to an office");
            return;
        }
        var bed = office.Slots.GetRandomSlot(slot => slot.view is TreatmentSlotView { isDefault: true })?.view
            as TreatmentSlotView;
        var chair = office.Slots.GetRandomSlot(slot => slot.Type == (int)eSlotType.TalkClient);
        var drop = office.Slots.GetRandomSlot(slot => slot.Type == (int)eSlotType.ClientDropPet);
        if (bed is null || chair is null) Fail($"Office {office} does not have a basket or a chair");
        else RunRoutine(GoOn(bed, chair, drop?.view as BaseSlotView ?? bed.doctorSlot));
    }

    private IEnumerator GoOn(TreatmentSlotView bed, SlotController chair, BaseSlotView drop)
    {
        Person.Slot.LockSlot(chair);
        if (IsFromSave)
        {
            IsFromSave = false;
            Person.Navigation?.Teleport(chair.view!.Position, chair.view.Rotation);
            DropPet(bed);
            Sit(chair);
            yield break;
        }
        var toBed = new PersonGoToSlot(Person, drop) { teleportOnArrival = false };
        yield return toBed.Execute();
        var toChair = new PersonGoToSlot(Person, chair);
        if (toBed.HasArrived)
        {
            DropPet(bed);
            yield return toChair.Execute();
        }
        if (toChair.HasArrived) Sit(chair);
        else Fail("the basket or the chair can't be reached");
    }

    private void DropPet(TreatmentSlotView bed)
    {
        if (Client.PetManagement.Pet is not { } pet) return;
        pet.SendEvent(PeopleEvents.FORCE_WAIT_TREATMENT);
        pet.SetTarget(null);
        pet.Navigation?.Teleport(bed.petSlot.Position, bed.petSlot.Rotation);
        pet.Animation?.PlayAnimation("down");
        Client.UpdateWalkType();
    }

    private void Sit(SlotController chair)
    {
        chair.OnPersonReachesSlot();
        if (Person.Slot.CurrentAnimation is { } animation) Person.Animation?.PlayAnimation(animation);
    }
}

public enum eSelectMethod { Random, First, ShortestQueue }

/// <summary>Notes an office for his case, built or not, for whatever comes next in the graph.</summary>
public sealed class ClientFindAvailableOffice : PaxPeopleFsmBaseAction
{
    [Inject] private readonly SeasonProceduresFeature _procedures = null!;

    public eSelectMethod selectMethod;
    public Variable<string> storeZoneId = "";
    public GraphEvent? onZoneNotFoundEvent;

    protected override void OnEnter()
    {
        var offices = _procedures.FindAvailableOffices((ClientController)Person);
        if (offices.Count == 0) SendEvent(onZoneNotFoundEvent);
        else storeZoneId.Value = Choose(offices).Id;
        Finish();
    }

    private OfficeRoomController Choose(List<OfficeRoomController> offices) => selectMethod switch
    {
        eSelectMethod.First => offices[0],
        eSelectMethod.ShortestQueue => offices.OrderBy(office => office.Queue.Length).ThenBy(office => office.HasClient).First(),
        _ => World.Random.Pick(offices),
    };
}

/// <summary>Into the line from where he stands.</summary>
public sealed class ClientEnterOfficeQueue : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    public Variable<string> officeId = "";
    public GraphEvent? onQueueFailedEvent, onQueueSuccessEvent;

    protected override void OnEnter()
    {
        SendEvent(TryEnter() ? onQueueSuccessEvent : onQueueFailedEvent);
        Finish();
    }

    private bool TryEnter()
    {
        if (_zonesSystem.Find(officeId.Value) is not OfficeRoomController { Queue: { IsOpen: true, IsFull: false } queue } office)
            return false;
        Person.AssociatedZone.AssociateZone(office, callAssociateEvent: true);
        if (queue.TryToEnqueue(Person.Queue)) return true;
        Person.AssociatedZone.FreeZone();
        return false;
    }
}

/// <summary>To the corner of the reception from where people go on to the offices.</summary>
public sealed class ClientMoveToOfficeHallEntry : PeopleMoveToAssociatedZoneSlot
{
    public ClientMoveToOfficeHallEntry() => slotType = eSlotType.ConsultationEntry;

    protected override string GetZoneId() => PaxZonesConstants.RECEPTION_ID;
}

/// <summary>Nobody is ever that badly off.</summary>
public sealed class ClientShouldGoToICU : PaxPeopleFsmBaseAction
{
    protected override void OnEnter() => Tell(PeopleEvents.NO);
}
