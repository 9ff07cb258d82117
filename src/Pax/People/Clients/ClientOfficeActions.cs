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

    [Inject] private readonly OfficesAvailableForClientService _offices = null!;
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

    private OfficeRoomController? ChooseOffice() => _offices.FindAvailableOffices(Client)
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
        if (wait.HasSucceeded)
        {
            Client.PetManagement.TeleportToTarget(playSameAnimation: true);
            yield break;
        }
        Client.AssociatedZone.AssociateZone(office, callAssociateEvent: false); // So that his sign leads there.
        Tell(PeopleEvents.QUEUE_FAILED);
    }
}

public sealed class ClientIsAssociatedToOffice : ClientFsmBaseAction
{
    public GraphEvent? yes, yesAndIsCurrentClient, no;

    protected override void OnEnter() =>
        SendEvent(Office is null ? no : Client.ClientModel.beingProcessed ? yesAndIsCurrentClient : yes);
}

/// <summary>Makes him the client of the office, if its lawyer has nobody else. She comes to meet him, and leads him from here on.</summary>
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
    public GraphEvent? seatedEvent;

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
        SendEvent(seatedEvent);
    }
}
