using Pax.Tests.Game;
using Pax.Tests.Pets;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>Measures a garden whose baskets are all taken. Half of the guests are in care, and robots help.</summary>
    private static void Garden()
    {
        using var world = StartWith("crowded");
        var practice = new RunningPractice(world);
        var garden = new GardenRun(practice);
        garden.Open();
        foreach (var area in GardenRun.Areas.Select(practice.Room<ShelterAreaZoneController>))
        {
            garden.Grow(area);
            area.model.template.jobDuration = [100_000];
        }
        var guests = garden.FillBaskets();
        for (var i = 0; i < guests.Count / 2; i++) garden.SendToCare(guests[i], GardenRun.Areas[i % GardenRun.Areas.Length]);
        world.Play(90);
        var inCare = guests.Count(guest => guest.Process.ProcessZoneId is not null);
        PrintSpeed($"a frame with {guests.Count} guests ({inCare} in care), {practice.Clients.Count} clients", () => world.Step(Frame), 1);
        foreach (var (name, seconds) in ((string, int)[])[("an hour", 3600), ("8 hours", 8 * 3600), ("30 days", 30 * 86400)])
        {
            garden.FillBaskets();
            Print($"simulate {name} of absence in the garden", MillisecondsOf(() => practice.Do(() =>
            {
                practice.Get<ShelterService>().SimulationTick(seconds);
                practice.Get<AutoManagerSimulationService>().SimulateAutoManagers(seconds);
            })), 100, "ms");
        }
    }
}
