using Autofac;
using Pax.Engine;

namespace Pax.Tests.Game.Rooms;

/// <summary>Tests how the care areas of the garden serve animals. The test itself takes the place of the shelter's services.</summary>
public sealed class CareTests : IShelterService, IShelterZonesService, IDisposable
{
    private readonly Practice _practice = new();
    private readonly List<Guest> _guests = [];
    private readonly ShelterAreaZoneController _snackBar;

    public CareTests()
    {
        _snackBar = _practice.Room<ShelterAreaZoneController>("FOOD_AREA");
        InjectTestInto(_snackBar);
    }

    IReadOnlyList<IShelterPet> IShelterService.ShelterPets => _guests;
    void IShelterZonesService.SendToProcessZone(IShelterPet pet, string zoneId) => ((Guest)pet).ProcessZoneId = zoneId;

    private void InjectTestInto(object target) => _practice.World.Scenes.Find("Game")!.Services!
        .Child(builder => builder.RegisterInstance(this).AsImplementedInterfaces().ExternallyOwned()).Fill(target);

    public void Dispose()
    {
        Assert.Empty(_practice.Problems);
        _practice.Dispose();
    }

    private sealed class Guest(string wish) : IShelterPet
    {
        public int Portions;
        public string? ProcessZoneId { get; set; }
        public bool IsFree => ProcessZoneId is null;
        public bool IsWaitingElements => Portions == 0;
        public SceneObject? Place => null;
        public bool HasRequirement(string supply) => supply == wish;
        public bool IsSick { get; init; }

        public void OnMaterialsDelivered()
        {
            Portions++;
            if (IsSick) throw new InvalidOperationException("A guest");
        }
    }

    private string Portions => string.Join(" ", _guests.Select(guest => guest.Portions));

    [Fact]
    public void Each_animal_waiting_at_the_snack_bar_gets_one_portion_as_long_as_the_stock_lasts()
    {
        foreach (var area in (string[])["FOOD_AREA", "BATH_AREA", "FOOD_AREA", "FOOD_AREA"])
            _guests.Add(new Guest("FOOD") { ProcessZoneId = area });
        _practice.Do(() => _snackBar.Storage.TryAddElement("FOOD", 2));
        _practice.World.Play(0.2);
        Assert.Equal((0, "0 0 0 0"), (_snackBar.StoredAmount, Portions));

        _practice.Do(() => _snackBar.Storage.TryAddElement("FOOD", 1));
        _practice.World.Play(0.5);
        Assert.Equal((1, "1 0 0 0"), (_snackBar.StoredAmount, Portions));
        var gone = _guests[2];
        _guests.Remove(gone);
        _practice.World.Play(2);
        Assert.Equal((0, "1 0 1", 0), (_snackBar.StoredAmount, Portions, gone.Portions));
    }

    [Fact]
    public void An_exception_in_serving_one_animal_does_not_keep_the_next_one_from_its_portion()
    {
        foreach (var isSick in (bool[])[true, false]) _guests.Add(new Guest("FOOD") { ProcessZoneId = "FOOD_AREA", IsSick = isSick });
        _practice.Do(() => _snackBar.Storage.TryAddElement("FOOD", 2));
        _practice.World.Play(2);
        Assert.Equal("1 1", Portions);
        Assert.Equal(1, _practice.Problems.RemoveAll(problem => problem.Contains("A guest")));
    }

    [Fact]
    public void A_robot_sends_as_many_animals_to_its_area_as_there_are_places()
    {
        foreach (var wish in (string[])["BATH", "FOOD", "FOOD", "FOOD"]) _guests.Add(new Guest(wish));
        _practice.Do(() => _practice.Get<IManagerService>().HireManager("AUTO_FOOD"));
        var places = _snackBar.GetActiveChairsCount;
        var robot = _practice.World.Scenes.FindAll<PaxPeopleView>().Find(view => view.PeopleType == ePaxPeopleType.MANAGER)!;
        InjectTestInto(_practice.Get<PaxPeopleSystem>().Find(((PeopleFsm)robot.Fsm!).GetInt("PeopleId"))!);
        _practice.World.Play(1.2);
        Assert.Equal(
            [null, .. Enumerable.Repeat("FOOD_AREA", places)], _guests.Select(guest => guest.ProcessZoneId).Take(places + 1));
        Assert.Equal(3 - places, _guests.Count(guest => guest.IsFree) - 1);
        Assert.Equal(_snackBar.Slots.GetRandomSlot(slot => slot.Type == (int)eSlotType.Manager)!.view!.Position, robot.Position);
    }
}
