namespace Pax.Tests.Game.Rooms;

/// <summary>Tests rooms with desks for research. No room in the game's tables has any, so the test adds one.</summary>
public sealed class ResearchTests : IDisposable
{
    private readonly Practice _practice = new();
    private readonly CubicleController _desk;

    public ResearchTests()
    {
        Add("ATTIC", "BaseRoom");
        _desk = (CubicleController)Add("DESK", "CubicleController");
        _practice.Zones.Find("ATTIC")!.Hierarchy.Add(_desk);
    }

    public void Dispose()
    {
        Assert.Empty(_practice.Problems);
        _practice.Dispose();
    }

    private ZoneController Add(string id, string controllerType)
    {
        _practice.Get<PaxGameStaticModel>().zones[id] = new()
        {
            id = id, controllerType = controllerType, maxLevel = 1, workerType = "RECEPTIONIST", improvementTiers = ["FITTED"],
        };
        return _practice.Zones.Create(id, id)!;
    }

    [Fact]
    public void A_research_desk_gets_its_employee_when_it_is_built_and_holds_one_piece_of_research()
    {
        Assert.Null(_desk.Employee.AssociatedEmployee);
        _practice.Build("ATTIC");
        _practice.Build("DESK");
        Assert.NotNull(_desk.Employee.AssociatedEmployee);

        var job = _desk.TimedJobs.CreateJob(_desk.Employee.AssociatedEmployee.ZoneTimedJob!, 5, []);
        _practice.Do(() => _desk.SetInvestigation(job));
        Assert.Equal((false, job), (_desk.IsFree, _desk.Investigation));
        _practice.Do(_desk.RemoveInvestigation);
        Assert.True(_desk.IsFree);
    }

    [Fact]
    public void Without_a_season_the_meeting_room_counts_as_buildable_only_if_it_already_exists()
    {
        var rules = _practice.Get<PaxZoneDependenciesService>();
        Assert.False(rules.CanBuildMeetingRoomZone());
        _practice.Build("MEETING_01");
        Assert.True(rules.CanBuildMeetingRoomZone());
    }

    [Fact]
    public void A_research_desk_is_saved_with_its_stock_but_without_furniture()
    {
        _practice.Build("ATTIC");
        _practice.Build("DESK");
        _desk.Storage.TryAddElement("TOYS", 3);
        var record = _desk.Save();
        Assert.Equal((typeof(PaxZonePersistentModel), 1, 3),
            (record.GetType(), record.level, ((PaxZonePersistentModel)record).storage.storedElements["TOYS"]));
    }

    [Fact]
    public void A_queue_advances_as_long_as_a_slot_is_free_in_the_room_or_in_its_sub_rooms()
    {
        var reception = _practice.Room<ReceptionController>("RECEPTION");
        var condition = new AreThereFreeSlotsQueueConditionsController(reception, eSlotType.Client);
        var free = condition.GetFreeSlots().ToList();
        Assert.Equal(["RECEPTION_BOOTH_01", "RECEPTION_BOOTH_02", "RECEPTION_BOOTH_03"],
            free.Select(slot => slot.ownerZone.model.id));
        foreach (var slot in free)
        {
            Assert.True(condition.ShouldDequeue);
            slot.Associate(7);
        }
        Assert.False(condition.ShouldDequeue);
    }
}
