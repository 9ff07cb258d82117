using System.Globalization;
using Pax.Engine;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.People;

/// <summary>What screens say about the staff: which kinds there are, how many are wanted, and who works in a room.</summary>
public sealed class UIEmployeesAdapter(
    EmployeesSystem employees, PaxGameStaticModel data, IZonesSystem zones, IColorLibrary colors, World world)
{
    public const string EMPLOYEE_DEFAULT_ICON = "mirador_UI_card_portrait_empty";

    /// <summary>The kinds that some room wants, in the order of the table.</summary>
    public List<string> GetEmployeeTypes() =>
        [.. data.people.Values.Where(row => row.isEmployee && GetMaxEmployeesByType(row.id) > 0).Select(row => row.id)];

    /// <summary>In rooms that hire. The garden's work is done by robots, and the senior partner was never hired.</summary>
    public int GetMaxEmployeesByType(string type) => zones.All<PaxEmployeeZoneController>().Count(zone =>
        zone is { IsBuilt: true, model.isTemporary: false } and not MeetingRoomController && zone.model.template.workerType == type);

    public int GetEmployeesHiredByType(string type) =>
        employees.HiredEmployees.Count(employee => employee.paxModel.paxStaticModel.id == type);
    public int GetMaxEmployeesTotal() => GetEmployeeTypes().Sum(GetMaxEmployeesByType);
    public int GetEmployeesHiredTotal() => GetEmployeeTypes().Sum(GetEmployeesHiredByType);

    /// <summary>Whoever has a row of their own still does the same work.</summary>
    public string GetEmployeeTypeName(string type) => world.Texts.Get($"UI_{WorkOf(type)}_NAME");
    public string GetEmployeeTypeDescription(string type) => world.Texts.Get($"UI_{WorkOf(type)}_DESCRIPTION");
    public string GetEmployeeTypePortrait(string type) => data.GetPeople(type)?.portraitTypeIcon ?? EMPLOYEE_DEFAULT_ICON;

    public string GetEmployeeTypeIcon(string type) => data.GetPeople(type)?.zoneTypeIcon ?? "";

    /// <summary>Rooms find their people themselves, and pay nothing for them.</summary>
    public static int GetEmployeeTypeHireCost(string type) => 0;
    public static bool CanAffordAnyEmployee() => true;
    public string GetEmployeeTypeSalaryPerHour(string type) => "-" + string.Format(world.Texts.Get("CM_PER_MIN_FORMAT", "COMMON"),
        (data.GetPeople(type) is { } row ? EmployeesSystem.CalculateSalary(row) : 0)
            .ToString("0.##", CultureInfo.InvariantCulture));

    public static bool IsEmergencyRoom(PaxZoneController zone) =>
        zone.model.template.zoneType == PaxZonesConstants.EMERGENCIES_PARKING_SPOT_TYPE;

    /// <summary>A parking spot counts as staffed once it stands: the van brings its own people.</summary>
    public bool HasAssignedEmployee(PaxEmployeeZoneController zone) => zone.Employee.AssociatedEmployee is not null
        || zone.IsBuilt && IsEmergencyRoom(zone);

    /// <summary>Empty where nobody works. Whoever has a row of their own is known by it.</summary>
    public string GetEmployeeName(PaxEmployeeZoneController zone) => zone.Employee.AssociatedEmployee is not { } employee ? ""
        : employee.paxModel.paxStaticModel is var row && row.id != row.type ? world.Texts.Get($"UI_{row.id}_POST_NAME")
        : employee.GetName();

    /// <summary>As they look in the city. Whoever has a row of their own has one picture.</summary>
    public string GetEmployeeIcon(PaxEmployeeZoneController zone) => zone.Employee.AssociatedEmployee?.paxModel switch
    {
        null => EMPLOYEE_DEFAULT_ICON,
        { paxStaticModel: { visualSuffix: not "" } row } => row.portraitIconPrefix,
        var worker => $"{worker.paxStaticModel.portraitIconPrefix}{worker.visualId:00}",
    };

    /// <summary>A worker's card has four colours: frame, head, ground and name. It is pale where nobody works.</summary>
    public Color GetColor1(bool hasWorker) => GetColor(1, hasWorker);
    public Color GetColor2(bool hasWorker) => GetColor(2, hasWorker);
    public Color GetColor3(bool hasWorker) => GetColor(3, hasWorker);
    public Color GetColor4(bool hasWorker) => GetColor(4, hasWorker);

    private Color GetColor(int part, bool hasWorker) =>
        colors.GetAssociatedColor($"personnel_{(hasWorker ? "active" : "inactive")}_{part}");

    private string WorkOf(string type) => data.GetPeople(type)?.type ?? type;
}
