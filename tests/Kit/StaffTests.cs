/*
 * Checks what menus and alerts learn about the workers of rooms. Each test starts a played game
 * with StaffInstaller added, builds rooms, and asks UIEmployeesAdapter or the
 * EmployeeAlertsCalculator that is built on it. Workers are then fired through the rooms' own
 * controllers, to see whether the answers follow.
 */
using Pax.Tests.Game;
using Pax.Tests.Game.Start;

namespace Pax.Tests.Kit;

public sealed class StaffTests
{
    [Fact]
    public void Menus_can_ask_for_the_name_and_portrait_of_a_rooms_worker_and_get_an_empty_portrait_if_there_is_none()
    {
        using var practice = new Practice(new PlayedGame(more: new StaffInstaller()).UntilPlaying());
        practice.Build("SHELF_FOOD");
        var staff = practice.Get<UIEmployeesAdapter>();
        var shelf = practice.Room<PaxEmployeeZoneController>("SHELF_FOOD");
        var counter = practice.Room<PaxEmployeeZoneController>("DELIVERY_BOOTH_01");
        Assert.Equal((1, 1),
            (staff.GetMaxEmployeesByType("WAREHOUSE_WORKER"), staff.GetEmployeesHiredByType("WAREHOUSE_WORKER")));
        Assert.Equal((true, false),
            (staff.GetEmployeeTypes().Contains("WAREHOUSE_WORKER"), staff.GetEmployeeTypes().Contains("CLERK")));
        // The worker's visualId is written with at least two digits, so 7 would give a name ending
        // in _07.
        Assert.Equal((true, $"portrait_warehouse_worker_{shelf.Employee.AssociatedEmployee!.paxModel.visualId:00}"),
            (staff.HasAssignedEmployee(shelf), staff.GetEmployeeIcon(shelf)));
        // A picture name is just a string, so a wrong one would show up no earlier than on screen.
        // These loops look up each name among the loaded pictures.
        foreach (var room in practice.Zones.All<PaxEmployeeZoneController>())
            Assert.Contains(staff.GetEmployeeIcon(room), practice.World.Pictures.Names);
        foreach (var type in staff.GetEmployeeTypes())
            Assert.Contains(staff.GetEmployeeTypeIcon(type), practice.World.Pictures.Names);
        // A name that still contains _NAME would be a text key that was not translated.
        Assert.DoesNotContain("_NAME", staff.GetEmployeeName(shelf));
        Assert.Equal("Poppy", staff.GetEmployeeName(practice.Room<PaxEmployeeZoneController>("RECEPTION_BOOTH_01")));
        Assert.Equal("-0/min", staff.GetEmployeeTypeSalaryPerHour("WAREHOUSE_WORKER"));
        Assert.Equal((false, "", "mirador_UI_card_portrait_empty"),
            (staff.HasAssignedEmployee(counter), staff.GetEmployeeName(counter), staff.GetEmployeeIcon(counter)));

        // With this zone type the room counts as staffed even after its worker is fired, while its
        // name and portrait become empty. The counter above, also without a worker, counts as
        // unstaffed.
        shelf.model.template.zoneType = PaxZonesConstants.EMERGENCIES_PARKING_SPOT_TYPE;
        practice.Do(shelf.Employee.FireEmployee);
        Assert.Equal((true, "", "mirador_UI_card_portrait_empty"),
            (staff.HasAssignedEmployee(shelf), staff.GetEmployeeName(shelf), staff.GetEmployeeIcon(shelf)));
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void The_alert_about_missing_workers_does_not_count_rooms_that_need_no_worker()
    {
        using var practice = new Practice(new PlayedGame(more: new StaffInstaller()).UntilPlaying());
        practice.BuildMuch();
        foreach (var room in new[] { "FOOD_AREA", "BATH_AREA", "PLAY_AREA", "MEETING_01" }) practice.Build(room);
        var missing = new EmployeeAlertsCalculator(practice.Get<UIEmployeesAdapter>());
        // The count must be zero before the firing, so that the 1 afterwards can come from the
        // shop alone.
        Assert.Equal(0, missing.CalculateNumberOfAlerts());
        practice.Do(practice.Room<PaxEmployeeZoneController>("SHOP").Employee.FireEmployee);
        Assert.Equal(1, missing.CalculateNumberOfAlerts());
    }
}
