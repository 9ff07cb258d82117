using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.People;

/// <summary>Somebody who works in a room.</summary>
public class EmployeeController : PaxPeopleController
{
    /// <summary>Before they are gone: what they carry belongs to the practice.</summary>
    public virtual void Fired() { }
}

/// <summary>The staff, as it is saved.</summary>
public sealed class EmployeesSystemPersistentModel
{
    public List<PaxPeoplePersistentModel> hiredEmployees = [];
}

/// <summary>Everybody who works here but the lawyers. Rooms hire by themselves as soon as they stand.</summary>
public sealed class EmployeesSystem(
    PaxPeopleSystem people, IZonesSystem zones, World world, PaxStatisticsService statistics, GameSystem game)
{
    [NeedsRow("people")] private const string PARTNER = "PARTNER";

    [Inject] private readonly IGameplayEventsListener _events = null!;
    private readonly Dictionary<int, EmployeeController> _employees = [];

    /// <summary>Without the senior partner, and without those who are here only for a while.</summary>
    public IEnumerable<EmployeeController> HiredEmployees => _employees.Values.Where(employee => !employee.paxModel.temporary);

    /// <summary>The saved staff is back. Until then a room without anybody hires nobody new.</summary>
    public bool AreBack { get; private set; }

    public void Initialize()
    {
        _employees.Clear();
        AreBack = false;
    }

    public void Dispose()
    {
        foreach (var employee in _employees.Values) people.Remove(employee);
        _employees.Clear();
    }

    public List<T> Find<T>(Predicate<T> filter, bool includeTemporaryWorkers) where T : EmployeeController =>
        [.. _employees.Values.OfType<T>()
            .Where(employee => (includeTemporaryWorkers || !employee.paxModel.temporary) && filter(employee))];

    /// <summary>Null if the table has nobody of that id who can be hired.</summary>
    public EmployeeController? HireEmployee(string staticId, PaxEmployeeZoneController zone, bool isTemporary = false)
    {
        if (CreateEmployee(staticId, isTemporary) is not { } employee) return null;
        employee.AssignSpecificVisualId(0);
        employee.SpawnInWorld();
        if (game.IsPlaying) zones.All<ReceptionController>().FirstOrDefault()?.PlaceAtEntry(employee);
        else PlaceAtWork(employee, zone);
        AssociateEmployeeToZone(employee, zone);
        if (isTemporary || staticId == PARTNER) return employee; // Neither counts as hired.
        var type = employee.paxModel.paxStaticModel.type;
        _events.OnEmployeeHired(type);
        statistics.OnEmployeeHired(type);
        return employee;
    }

    public void AssociateEmployeeToZone(EmployeeController employee, PaxEmployeeZoneController zone)
    {
        FreeEmployeeFromZone(employee);
        employee.AssociatedZone.AssociateZone(zone, callAssociateEvent: true);
        zone.Employee.AssignEmployee(employee);
        if (employee is DeliveryWorkerController courier)
        {
            courier.ReturnDocumentsToStorages();
            courier.UpdateSpeed();
        }
        employee.RestartFSM();
    }

    public void FreeEmployeeFromZone(EmployeeController employee)
    {
        if (employee.AssociatedZone.AssociatedZone is not { } zone) return;
        (zone as PaxEmployeeZoneController)?.Employee.FreeEmployee();
        employee.AssociatedZone.FreeZone();
        employee.RestartFSM();
    }

    public void FireEmployee(EmployeeController employee)
    {
        employee.SendEvent(PeopleEvents.FIRED);
        employee.Fired();
        FreeEmployeeFromZone(employee);
        _employees.Remove(employee.model.id);
        people.Remove(employee);
    }

    public EmployeesSystemPersistentModel GeneratePersistentData() =>
        new() { hiredEmployees = [.. HiredEmployees.Select(employee => employee.GeneratePersistentData())] };

    /// <summary>Only lawyers are paid.</summary>
    public static float CalculateSalary(PaxPeopleStaticModel kind) => 0;

    /// <summary>Brings the saved staff back to their rooms. Whose room is gone isn't seen, but stays hired.</summary>
    public void LoadPersistentData(EmployeesSystemPersistentModel model)
    {
        foreach (var record in model.hiredEmployees.Take(PaxPeopleSystem.MostFromSave))
        {
            if (CreateEmployee(record.staticId, isTemporary: false) is not { } employee) continue;
            employee.LoadPersistentData(record);
            if (zones.Find(record.associatedZoneId) is not PaxEmployeeZoneController zone) continue;
            employee.SpawnInWorld();
            PlaceAtWork(employee, zone);
            AssociateEmployeeToZone(employee, zone);
        }
        AreBack = true;
    }

    /// <summary>As the game is loaded, staff are at their place at once, and don't walk in.</summary>
    private static void PlaceAtWork(EmployeeController employee, ZoneController zone)
    {
        if (zone.Slots.FindSlots(slot => slot.Type == (int)eSlotType.Worker).FirstOrDefault()?.view is { } place)
            employee.Navigation?.Teleport(place.Position, place.Rotation);
    }

    private EmployeeController? CreateEmployee(string staticId, bool isTemporary)
    {
        if (people.CreateController(staticId) is not EmployeeController employee)
        {
            world.Log.Error($"Nobody can be hired as {staticId}");
            return null;
        }
        employee.paxModel.temporary = isTemporary;
        if (staticId != PARTNER) _employees.Add(employee.model.id, employee);
        return employee;
    }
}
