using System.Numerics;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;

namespace Pax.Tests.People;

public sealed class StaffTests
{
    [Fact]
    public void Nobody_is_hired_for_work_that_doesn_t_exist()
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
    public void Whose_room_is_gone_stays_hired()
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
    public void The_senior_partner_looks_again_when_no_bench_was_free()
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
    public void The_senior_partner_goes_from_bench_to_bench()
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

    /// <summary>Before the senior partner's house, which no player has.</summary>
    [Fact]
    public void A_helper_of_the_season_comes_and_is_busy_at_her_place_until_it_is_over()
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
