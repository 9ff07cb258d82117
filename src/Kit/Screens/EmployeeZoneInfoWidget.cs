using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Card with the worker of a room and the room's statistics.</summary>
public sealed class EmployeeZoneInfoWidget : Component
{
    private Picture _card = null!;
    private Portrait _workerImage = null!;
    private Label _workerName = null!;
    private ZoneStatsWidget _stats = null!;
    private PaxEmployeeZoneController? _zone;

    [Inject] private readonly UIEmployeesAdapter _employees = null!;

    public void SetData(PaxEmployeeZoneController zone)
    {
        _zone = zone;
        Refresh();
    }

    public void Refresh()
    {
        if (_zone is not { } zone) return;
        var isStaffed = _employees.HasAssignedEmployee(zone);
        _workerName.Text = isStaffed ? _employees.GetEmployeeName(zone) : World.Texts.Get("UI_NO_EMPLOYEE_ASSIGNED");
        var hasWorker = zone.Employee.AssociatedEmployee is not null; // False for a finished parking spot, although it counts as staffed.
        var frameColor = _employees.GetColor1(hasWorker);
        var headColor = _employees.GetColor2(hasWorker);
        _workerImage.Show(_employees.GetEmployeeIcon(zone), new Rarity(frameColor, headColor), "");
        _card.Color = _employees.GetColor3(hasWorker);
        _workerName.Color = _employees.GetColor4(hasWorker);
        _stats.SetData(zone);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        var face = ui.Portrait(UIEmployeesAdapter.EMPLOYEE_DEFAULT_ICON, Rarity.Common);
        _workerImage = face.Object.Get<Portrait>()!;
        var card = ui.Panel(
            ui.Row(face, _workerName = ui.Label("WorkerName", TextStyle.RowTitle)), _stats = ui.Part<ZoneStatsWidget>());
        _card = card.Object.Get<Picture>()!;
    }
}

/// <summary>The worker of a room in one line, with his job.</summary>
public sealed class EmployeeZoneInfoWidgetInner : Component
{
    private Arrangement _employee = null!, _unassigned = null!;
    private Picture _workerImage = null!;
    private Label _workerName = null!, _workerJob = null!;

    [Inject] private readonly UIEmployeesAdapter _employees = null!;

    public void SetData(PaxEmployeeZoneController zone)
    {
        var isStaffed = _employees.HasAssignedEmployee(zone);
        _employee.Object.ActiveSelf = isStaffed;
        _unassigned.Object.ActiveSelf = !isStaffed;
        if (!isStaffed) return;
        _workerImage.Image = _employees.GetEmployeeIcon(zone);
        _workerName.Text = _employees.GetEmployeeName(zone);
        _workerJob.Text = zone.Employee.AssociatedEmployee is { } employee
            ? $"({World.Texts.Get($"UI_{employee.paxModel.paxStaticModel.type}_POST_NAME")})" : "";
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _employee = ui.Item(_workerImage = ui.Icon(UIEmployeesAdapter.EMPLOYEE_DEFAULT_ICON, 46),
            _workerName = ui.Label("WorkerName", TextStyle.RowTitle), _workerJob = ui.Label("WorkerJob", TextStyle.Second));
        _unassigned = ui.Item(ui.Icon(UIEmployeesAdapter.EMPLOYEE_DEFAULT_ICON, 46),
            ui.Text("UI_NO_EMPLOYEE_ASSIGNED", TextStyle.RowTitle), ui.Label("Nobody", TextStyle.Second));
    }
}

public sealed class ZoneStatsWidget : Component
{
    private Repeated<StatDisplayer> _stats = null!;
    private BaseRoomController? _zone;

    [Inject] private readonly UIZonesAdapter _zones = null!;

    public void SetData(BaseRoomController room)
    {
        _zone = room;
        Refresh();
    }

    public void Refresh()
    {
        if (_zone is { } room) _stats.Show(_zones.GetZoneStats(room), static (card, stat) => card.Show(stat, ""));
    }

    protected override void OnCreated() => _stats = new Repeated<StatDisplayer>(new Layout(Object).Cards(), StatDisplayer.Make);
}
