using Pax.Tests.Game.Start;
using Torvane.UI;

namespace Pax.Tests.Game.Rooms;

[TakesLong]
public sealed class PracticeTests
{
    private static readonly (string Case, string Paper, string Shelf)[] s_cases =
        [("CONSULTATION", "MEDICINES", "SHELF_MEDICINE"), ("RAY", "BANDAGES", "SHELF_BANDAGES"), ("SURGERY", "TOOLS", "SHELF_TOOLS")];

    [Fact]
    public void The_first_client_pays_within_a_minute_after_the_first_lawyer_is_hired()
    {
        using var practice = new Practice();
        practice.HireFor("CONSULTATION_01");
        practice.World.Play(60);
        Assert.True(practice.Money.GetLifeTimeAmount() > 300);
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void A_registration_at_the_reception_takes_two_seconds_during_the_first_guide_and_five_seconds_afterwards()
    {
        using var game = new PlayedGame(done: []).UntilPlaying();
        game.World.Play(3);
        var services = game.World.Scenes.Find("Game")!.Services!;
        var counter = services.Resolve<IZonesSystem>().All<ReceptionBoothController>()[0];
        Assert.Equal(2, counter.GetJobDuration());
        services.Resolve<ITutorialsSystem>().CompleteActiveTutorial();
        Assert.Equal(5, counter.GetJobDuration());
    }

    /// <summary>Plays 20 minutes with more clients than the seven lawyers can serve.</summary>
    [Fact]
    public void A_busy_practice_loses_neither_coins_nor_documents_nor_clients()
    {
        using var practice = new Practice();
        var offices = practice.Zones.Find<OfficeRoomController>(_ => true);
        foreach (var zone in practice.Zones.Find<PaxZoneController>(zone => !zone.model.isTemporary
            && zone is OfficeRoomController or GeneratorZoneController or DeliveryBoothController or ReceptionBoothController))
            practice.Build(zone.model.id);
        foreach (var office in offices) practice.HireFor(office.Id).LawyerModel.AssignAttributes([]);
        practice.Room<BaseRoomController>("MONEY_VAULT").StatsController.GetStat(eBonusType.UPGRADE_CAPACITY).Set(this, 1e6f);

        var arrivals = new Dictionary<ClientController, double>();
        var waits = new Dictionary<OfficeRoomController, int>();
        for (var second = 0; second < 1200; second++)
        {
            if (second % 5 == 0) practice.Do(() => arrivals.Add(SendClient(practice, second / 5), second));
            practice.World.Play(1, frame: 0.1f);
            foreach (var office in offices)
            {
                waits[office] = office.HasClient || office.Queue.Length == 0 ? 0 : waits.GetValueOrDefault(office) + 1;
                Assert.True(waits[office] < 3, $"{office} lets people wait for nothing");
            }
            foreach (var client in practice.Get<ClientsSystem>().Clients)
                Assert.True(second - arrivals.GetValueOrDefault(client, second) < 600, "Somebody never gets home");
        }

        var counters = practice.Get<StatisticsSystem>();
        var rows = practice.Get<PaxGameStaticModel>();
        var served = s_cases.Sum(kind => counters.GetInt($"{kind.Case}_HEALED"));
        Assert.InRange(served, 80, 240);
        Assert.Equal(300 + s_cases.Sum(kind => rows.GetTreatmentModel(kind.Case)!.baseReward * counters.GetInt($"{kind.Case}_HEALED")),
            practice.Money.GetLifeTimeAmount());
        foreach (var (_, paper, shelf) in s_cases)
        {
            var made = counters.GetInt($"{paper}_GENERATED");
            var stored = practice.Room<GeneratorZoneController>(shelf).Storage.GetTotalStoredElements();
            var carried = practice.Zones.Find<DeliveryBoothController>(_ => true)
                .Sum(booth => booth.Storage.GetTotalStoredElementsOfType(paper));
            Assert.Equal(made, stored + carried + counters.GetInt($"{paper}_DELIVERED"));
        }
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void Builders_are_free_again_after_a_build_even_if_the_new_room_throws_an_exception()
    {
        using var practice = new Practice();
        var builders = practice.Get<IBuildersService>();
        var room = practice.Room<OfficeRoomController>("CONSULTATION_02");
        practice.Do(() => room.Build.LevelUp());
        Assert.True(builders.PutToWork(builders.AnyIdle, room));
        practice.World.Scenes.FindObject("Signs/Trouble")!.Destroy();
        practice.Until(() => room.IsBuilt);
        Assert.Equal(0, builders.BusyBuilders);
        Assert.Contains(practice.Problems, problem => problem.Contains("Signs/Trouble is destroyed"));
    }

    /// <summary>
    /// After 400 seconds with random disturbances, all clients still have to get home within the next five minutes.
    /// </summary>
    [Fact]
    public void All_clients_get_home_even_if_staff_are_dismissed_and_moved_and_offices_upgraded_at_random()
    {
        using var practice = new Practice();
        foreach (var zone in practice.Zones.Find<PaxZoneController>(zone => zone is { IsBuilt: false, model.isTemporary: false }))
            practice.Build(zone.model.id);
        var offices = practice.Zones.Find<OfficeRoomController>(_ => true);
        var lawyers = practice.Get<LawyersSystem>();
        var staff = practice.Get<EmployeesSystem>();
        foreach (var office in offices) practice.HireFor(office.Id);
        var random = practice.World.Random;
        var arrivals = new HashSet<ClientController>();
        for (var second = 0; second < 400; second++)
        {
            practice.Do(() =>
            {
                if (second % 5 == 0) arrivals.Add(SendClient(practice, second / 5));
                if (second % 7 == 0) Disturb(random.Pick(offices));
            });
            practice.World.Play(1, frame: 0.1f);
        }
        foreach (var office in offices)
            if (office.Lawyer is null) practice.HireFor(office.Id);
        practice.World.Play(300, frame: 0.1f);
        Assert.DoesNotContain(practice.Get<ClientsSystem>().Clients, arrivals.Contains);
        Assert.Empty(practice.Problems);

        void Disturb(OfficeRoomController office)
        {
            switch (random.Int(0, 7))
            {
                case 0 when office.Lawyer is { } lawyer: lawyers.FireLawyer(lawyer); break;
                case 1: practice.HireFor(office.Id); break;
                case 2 when random.Pick(offices).Lawyer is { } other: lawyers.AssignLawyerToOffice(other, office); break;
                case 3 when !office.IsAtMaxLevel && !office.Build.IsBuilding: office.Build.LevelUp(); break;
                case 4:
                    var fired = random.Pick(staff.HiredEmployees.ToList());
                    var room = fired.AssociatedZone.AssociatedZone!;
                    staff.FireEmployee(fired);
                    room.RefreshZoneLogic();
                    break;
                case 5: office.Storage.RemoveAllElements(); break;
                case 6: random.Pick(arrivals.ToList()).SendEvent(PeopleEvents.ERROR); break;
            }
        }
    }

    private static ClientController SendClient(Practice practice, int number)
    {
        var client = practice.Get<ClientsSystem>().CreateClient()!;
        var kind = s_cases[number % s_cases.Length];
        client.PetManagement.Pet?.PetModel.Treatment = new TreatmentModel(
            practice.Get<PaxGameStaticModel>().GetTreatmentModel(kind.Case)!, new() { [kind.Paper] = number % 5 % 3 });
        return client;
    }
}
