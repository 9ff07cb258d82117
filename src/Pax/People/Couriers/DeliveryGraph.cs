using Pax.Engine;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.People;

/// <summary>The state graph of a courier. He goes from shelf to shelf, then from room to room, and back to his booth.</summary>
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
        // A short break, since the shelf may have been empty: then "Shelf" sends him there again.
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

public abstract class DeliveryFsmBaseAction : PaxPeopleFsmBaseAction
{
    protected DeliveryWorkerController Delivery => (DeliveryWorkerController)Person;
}

/// <summary>Plans new deliveries, and sends YES if the courier has any to do, and else NO.</summary>
public sealed class DeliveryShouldGoRetrieve : DeliveryFsmBaseAction
{
    protected override void OnEnter()
    {
        Delivery.CreateAssignment();
        Tell(Delivery.HasPendingAssignment ? YES : NO);
    }
}

/// <summary>
/// Tells the <see cref="IDeliveryWorkerEventsListener"/> that the courier leaves his booth or has returned to it, and updates his speed.
/// </summary>
public sealed class DeliverySetBoothTrolleyActive : DeliveryFsmBaseAction
{
    /// <summary>Whether the courier is back at his booth. False if he leaves it.</summary>
    public Variable<bool> active = false;

    protected override void OnEnter()
    {
        Delivery.SetDeliveryBoothTrolleyActive(active.Value);
        Finish();
    }
}

/// <summary>Chooses the shelf that the courier fetches documents from next, and writes its id into a variable.</summary>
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

/// <summary>Chooses the nearest room that the courier has to deliver to, and writes its id into a variable.</summary>
public sealed class DeliveryAssignOfficeToGo : DeliveryFsmBaseAction
{
    public GraphEvent? success, empty;
    public Variable<string> officeIdOutput = "";

    protected override void OnEnter()
    {
        var hasNext = Delivery.AssignmentSubController.TryAssignNextZoneToGo();
        Delivery.UpdateSpeed(); // It depends on the lawyer of the office that was just chosen.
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

/// <summary>Sends YES if the person is a temporary worker whose two minutes are over, and else NO.</summary>
public sealed class IsTemporaryWorker : PaxPeopleFsmBaseAction
{
    private const float WorkSeconds = 120;

    private int _personId;
    private double _startTime;

    protected override void OnEnter()
    {
        // One action serves many people, one after the other, since views are reused.
        if (_personId != Person.model.id)
        {
            _personId = Person.model.id;
            _startTime = World.Clock.Time;
        }
        var isTimeOver = Person.paxModel.temporary && World.Clock.Time - _startTime > WorkSeconds;
        Tell(isTimeOver ? YES : NO);
    }
}

/// <summary>Dismisses the employee. If his zone is temporary, it is removed as well.</summary>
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
