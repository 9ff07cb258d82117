using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.People;
using Torvane.Pax.Pets;

namespace Pax.Tests.Game.Rooms;

public sealed class PracticeTests
{
    private static readonly (string Case, string Paper, string Shelf, int Reward)[] s_cases =
    [
        ("CONSULTATION", "MEDICINES", "SHELF_MEDICINE", 25), ("RAY", "BANDAGES", "SHELF_BANDAGES", 60),
        ("SURGERY", "TOOLS", "SHELF_TOOLS", 130),
    ];

    [Fact]
    public void The_first_client_pays_within_a_minute_of_the_first_lawyer()
    {
        using var practice = new Practice();
        practice.HireFor("CONSULTATION_01");
        practice.World.Play(60);
        Assert.True(practice.Money.GetLifeTimeAmount() > 300);
        Assert.Empty(practice.Problems);
    }

    /// <summary>More clients than seven lawyers can serve, for an hour.</summary>
    [Fact]
    public void A_busy_hour_loses_no_coin_no_paper_and_nobody()
    {
        using var practice = new Practice();
        var offices = practice.Zones.Find<OfficeRoomController>(_ => true);
        foreach (var zone in practice.Zones.Find<PaxZoneController>(zone => !zone.model.isTemporary
            && zone is OfficeRoomController or GeneratorZoneController or DeliveryBoothController or ReceptionBoothController))
            practice.Build(zone.model.id);
        foreach (var office in offices) practice.HireFor(office.Id).LawyerModel.AssignAttributes([]);
        practice.Room<BaseRoomController>("MONEY_VAULT").StatsController.GetStat(eBonusType.UPGRADE_CAPACITY).Set(this, 1e6f);

        var needed = new Dictionary<string, int>();
        var (arrivals, waits) = (new Dictionary<ClientController, double>(), new Dictionary<OfficeRoomController, int>());
        for (var second = 0; second < 3600; second++)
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
        var served = s_cases.Sum(kind => counters.GetInt($"{kind.Case}_HEALED"));
        Assert.InRange(served, 300, 720);
        Assert.Equal(300 + s_cases.Sum(kind => kind.Reward * counters.GetInt($"{kind.Case}_HEALED")), practice.Money.GetLifeTimeAmount());
        foreach (var (_, paper, shelf, _) in s_cases)
        {
            var made = counters.GetInt($"{paper}_GENERATED");
            var stored = practice.Room<GeneratorZoneController>(shelf).Storage.GetTotalStoredElements();
            var carried = practice.Zones.Find<DeliveryBoothController>(_ => true).Sum(booth => booth.Storage.GetTotalStoredElementsOfType(paper));
            Assert.Equal(made, stored + carried + counters.GetInt($"{paper}_DELIVERED"));
        }
        Assert.Empty(practice.Problems);
    }

    private static ClientController SendClient(Practice practice, int number)
    {
        var client = practice.Get<ClientsSystem>().CreateClient()!;
        var kind = s_cases[number % s_cases.Length];
        client.PetManagement.Pet!.PetModel.Treatment = new TreatmentModel(
            practice.Get<PaxGameStaticModel>().GetTreatmentModel(kind.Case)!, new() { [kind.Paper] = number % 5 % 3 });
        return client;
    }
}
