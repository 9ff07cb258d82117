using System.Numerics;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;

namespace Pax.Tests.People;

public sealed class StaffTests
{
    [Fact]
    public void An_employee_without_a_row_in_the_people_table_is_neither_hired_nor_restored()
    {
        using var practice = new Practice();
        var employees = practice.Get<EmployeesSystem>();
        var before = employees.HiredEmployees.Count();
        var booth = practice.Room<PaxEmployeeZoneController>("RECEPTION_BOOTH_01");
        Assert.Null(employees.HireEmployee("GONE", booth));
        employees.LoadPersistentData(new()
        {
            hiredEmployees = [new() { staticId = "GONE", associatedZoneId = "RECEPTION_BOOTH_01" },
                new() { staticId = "RECEPTIONIST", associatedZoneId = "RECEPTION_BOOTH_01" }],
        });
        Assert.Equal(before, employees.HiredEmployees.Count());
        Assert.NotNull(booth.Employee.AssociatedEmployee);
    }

    [Fact]
    public void A_restored_employee_keeps_his_room_id_and_look_even_if_the_room_no_longer_exists()
    {
        using var practice = new Practice();
        var employees = practice.Get<EmployeesSystem>();
        employees.LoadPersistentData(
            new() { hiredEmployees = [new() { staticId = "CLERK", associatedZoneId = "GONE", visualId = 3 }] });
        practice.World.Play(1);
        var saved = employees.GeneratePersistentData().hiredEmployees.Find(record => record.staticId == "CLERK")!;
        Assert.Equal(("GONE", 3), (saved.associatedZoneId, saved.visualId));
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void The_senior_partner_stands_while_all_benches_are_taken_and_sits_down_when_one_is_free()
    {
        using var practice = new Practice();
        var library = practice.Room<MeetingRoomController>("MEETING_01");
        var ambrose = library.Employee.AssociatedEmployee!;
        var benches = library.Slots.FindSlots(slot => slot.Type == (int)eSlotType.Point);
        practice.Until(() => LongRun.StateOf(ambrose) == "Sit");
        practice.Do(() =>
        {
            foreach (var bench in benches) bench.Associate(practice.Clients.First().model.id);
            ambrose.RestartFSM();
        });
        practice.World.Play(20);
        Assert.Equal("Stand", LongRun.StateOf(ambrose));
        foreach (var bench in benches) bench.Free();
        practice.Until(() => LongRun.StateOf(ambrose) == "Sit");
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void The_senior_partner_walks_from_bench_to_bench()
    {
        using var practice = new Practice();
        var ambrose = practice.Room<MeetingRoomController>("MEETING_01").Employee.AssociatedEmployee!;
        var benches = new HashSet<Vector3>();
        for (var rest = 0; rest < 30 && benches.Count < 3; rest++)
        {
            practice.Until(() => LongRun.StateOf(ambrose) == "Sit");
            benches.Add(ambrose.View!.Position);
            practice.Until(() => LongRun.StateOf(ambrose) != "Sit");
        }
        Assert.True(benches.Count >= 3, $"{benches.Count} benches");
        Assert.Empty(practice.Problems);
    }

    /// <summary>Needs the sample tables, since the game's own have no season.</summary>
    [Fact]
    public void A_hired_season_helper_stands_talking_in_the_library_until_the_season_is_reset()
    {
        using var practice = new Practice(new PlayedGame(hasSampleTables: true).UntilPlaying());
        practice.Do(() => practice.Get<IManagerService>().HireManager("COUSIN_TALLY"));
        PaxPeopleView Tally() => Assert.Single(practice.World.Scenes.FindAll<PaxPeopleView>(), view => view.PeopleType == ePaxPeopleType.MANAGER);
        var place = practice.Zones.Find("MEETING_01")!.Slots.GetRandomSlot(slot => slot.Type == (int)eSlotType.Manager)!.view!.Position;
        practice.Until(() => Tally().Position == place);
        practice.World.Play(20);
        Assert.Equal((place, "talk"), (Tally().Position, Tally().Animator!.Clip!.Name));
        practice.Do(practice.Get<PaxSeasonResetService>().ResetSeasonData);
        practice.World.Play(0.1);
        Assert.DoesNotContain(practice.World.Scenes.FindAll<PaxPeopleView>(), view => view.PeopleType == ePaxPeopleType.MANAGER);
        Assert.Empty(practice.Problems);
    }
}
