using Pax.Engine;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.People;

/// <summary>A courier's round: shelf by shelf, then room by room, and back to the booth.</summary>
public sealed class DeliveryGraph : PaxPeopleGraph
{
    private const string GO = nameof(GO), EMPTY = nameof(EMPTY);

    public DeliveryGraph()
    {
        var target = Variable("target", "");
        WalkToBooth("Booth", "Stand");
        State("Stand", new PeoplePlayCurrentSlotAnimation()).Then("Is temporary");
        State("Is temporary", new IsTemporaryWorker()).On(YES, "Leave").On(NO, "Ask");
        State("Ask", new DeliveryShouldGoRetrieve()).On(YES, "Set off").On(NO, "Wait");
        State("Wait", new PeopleWait(0.5f, 1)).Then("Is temporary");
        State("Set off", new DeliverySetBoothTrolleyActive { active = false }).Then("Shelf");
        State("Shelf", new PeopleFreeCurrentSlot(),
            new DeliveryAssignStorageToGo { success = GO, noMoreToRetrieve = EMPTY, storageIdOutput = target })
            .On(GO, "To the shelf").On(EMPTY, "Office");
        Walk("To the shelf", "Fetch");
        State("Fetch", new DeliveryGetDocumentsFromStorage()).Then("Look round");
        // The shelf may have been empty. More is being made.
        State("Look round", new PeopleWait(0.2f, 0.4f)).Then("Shelf");
        State("Office", new DeliveryAssignOfficeToGo { success = GO, empty = EMPTY, officeIdOutput = target })
            .On(GO, "To the office").On(EMPTY, "Home");
        Walk("To the office", "Give");
        State("Give", new DeliveryGiveDocumentsToOffice()).On(DELIVERY_FINISHED, "Office");
        State("Home", new DeliveryReturnDocumentsToStorages()).Then("To the booth");
        WalkToBooth("To the booth", "Back");
        State("Back", new DeliverySetBoothTrolleyActive { active = true }).Then("Stand");
        State("Leave", new EmployeeFireEmployee());
        State("Rest", new PeopleWait(2, 4)).Then("Home");
        FromAny(RESTART, "Booth");
        FromAny(ERROR, "Rest");
        FromAny(FORCE_REASSIGN_OFFICE, "Office");

        void WalkToBooth(string name, string next) => State(name, new PeopleFreeCurrentSlot(), new PeopleMoveToAssociatedZoneSlot
        {
            slotType = eSlotType.Worker, lockSlot = true, zoneNotFoundEvent = ERROR, slotNotFoundEvent = ERROR,
        }).On(NAVIGATION_COMPLETED, next).On(NAVIGATION_ERROR, "Rest");

        void Walk(string name, string next) => State(name, new PeopleMoveToZoneSlot
        {
            zoneId = target, slotType = eSlotType.Delivery, zoneNotFoundEvent = EMPTY, slotNotFoundEvent = EMPTY,
        }).On(NAVIGATION_COMPLETED, next).On(NAVIGATION_ERROR, "Rest").On(EMPTY, "Home");
    }
}

/// <summary>Something that a courier does.</summary>
public abstract class DeliveryFsmBaseAction : PaxPeopleFsmBaseAction
{
    protected DeliveryWorkerController Delivery => (DeliveryWorkerController)Person;
}

/// <summary>Whether there is anything to fetch.</summary>
public sealed class DeliveryShouldGoRetrieve : DeliveryFsmBaseAction
{
    protected override void OnEnter()
    {
        Delivery.CreateAssignment();
        Tell(Delivery.HasPendingAssignment ? YES : NO);
    }
}

/// <summary>He sets off, or is back: from now on he is as fast as bonuses have made him meanwhile.</summary>
public sealed class DeliverySetBoothTrolleyActive : DeliveryFsmBaseAction
{
    public Variable<bool> active = false;

    protected override void OnEnter()
    {
        Delivery.SetDeliveryBoothTrolleyActive(active.Value);
        Finish();
    }
}

public sealed class DeliveryAssignStorageToGo : DeliveryFsmBaseAction
{
    public GraphEvent? success, noMoreToRetrieve;
    public Variable<string> storageIdOutput = "";

    protected override void OnEnter()
    {
        var shelf = Delivery.AssignmentSubController.NextStorage;
        storageIdOutput.Value = shelf?.model.id ?? "";
        SendEvent(shelf is not null ? success : noMoreToRetrieve);
    }
}

public sealed class DeliveryGetDocumentsFromStorage : DeliveryFsmBaseAction
{
    protected override void OnEnter() => Delivery.StartAnimationGetDocumentsFromStorage(Finish);
}

public sealed class DeliveryAssignOfficeToGo : DeliveryFsmBaseAction
{
    public GraphEvent? success, empty;
    public Variable<string> officeIdOutput = "";

    protected override void OnEnter()
    {
        var hasNext = Delivery.AssignmentSubController.TryAssignNextZoneToGo();
        Delivery.UpdateSpeed();
        Delivery.ShowLoad();
        officeIdOutput.Value = Delivery.AssignmentSubController.NextRequesterId ?? "";
        SendEvent(hasNext ? success : empty);
    }
}

public sealed class DeliveryGiveDocumentsToOffice : DeliveryFsmBaseAction
{
    protected override void OnEnter() => Delivery.StartAnimationGiveDocumentsToZone();
}

public sealed class DeliveryReturnDocumentsToStorages : DeliveryFsmBaseAction
{
    protected override void OnEnter()
    {
        Delivery.ReturnDocumentsToStorages();
        Finish();
    }
}

/// <summary>Cousins help for two minutes; back at the booth after that, they go home.</summary>
public sealed class IsTemporaryWorker : PaxPeopleFsmBaseAction
{
    private const float Seconds = 120;

    private int _person;
    private double _since;

    protected override void OnEnter()
    {
        if (_person != Person.model.id)
        {
            _person = Person.model.id;
            _since = World.Clock.Time;
        }
        Tell(Person.paxModel.temporary && World.Clock.Time - _since > Seconds ? YES : NO);
    }
}

/// <summary>Sends him home. If his booth was put up for him alone, it goes too.</summary>
public sealed class EmployeeFireEmployee : PaxPeopleFsmBaseAction
{
    [Inject] private readonly EmployeesSystem _employees = null!;
    [Inject] private readonly IZonesSystem _zones = null!;

    protected override void OnEnter()
    {
        var zone = Person.AssociatedZone.AssociatedZone as PaxZoneController;
        _employees.FireEmployee((EmployeeController)Person);
        if (zone is not { model.isTemporary: true }) return;
        zone.Hierarchy.ParentZone?.Hierarchy.Remove(zone);
        _zones.Remove(zone.model.id);
    }
}
