using Autofac;
using Torvane.People.Primary;

namespace Torvane.Pax.Pets;

/// <summary>What robots do for the guests while nobody looks: each place serves for as long as the time lasts.</summary>
public sealed class AutoManagerSimulationService(
    IPeopleSystem people, ShelterService shelter, ShelterZonesService shelterZones, IZonesSystem zones, PaxBonusesService bonuses,
    SkillService skills)
{
    /// <summary>Until the courier has brought something.</summary>
    private const float DELIVERY_APROX_DURATION = 20;
    private const int MostRounds = 200;

    private sealed record AutoManagerSimulationInfo(
        ShelterAreaZoneController Area, GeneratorZoneController? Shelf, eShelterPetRequirements Need, float JobDuration,
        float[] SecondsLeft);

    /// <summary>Robot by robot, one guest for each of their places, until none of them could do anything more.</summary>
    public void SimulateAutoManagers(float simulationTime)
    {
        var robots = people.Find(person => person is AutoManagerController { AssignedZone: not null })
            .Select(robot => Describe(((AutoManagerController)robot).AssignedZone!, simulationTime)).ToList();
        var hasProgress = true;
        for (var round = 0; round < MostRounds && hasProgress; round++)
        {
            hasProgress = false;
            foreach (var robot in robots) hasProgress |= Simulate(robot);
        }
    }

    private AutoManagerSimulationInfo Describe(ShelterAreaZoneController area, float simulationTime)
    {
        var speed = new PaxZoneTimedJobSpeedFactorService(area, bonuses, skills, eSkillType.POWER_COOKIE).GetSpeedFactor();
        return new AutoManagerSimulationInfo(
            area, zones.FindFirst<GeneratorZoneController>(shelf => shelf.DocumentId == area.DocumentId),
            ShelterPetProcessSubController.NeedOf(area), area.model.GetJobDuration(area.model.level) / speed,
            [.. Enumerable.Repeat(simulationTime, area.GetActiveChairsCount)]);
    }

    private bool Simulate(AutoManagerSimulationInfo robot)
    {
        var hasProgress = false;
        var guests = shelter.ShelterPets.Where(pet =>
            pet.PetModel.State == eShelterPetState.IN_SHELTER && pet.Requirements.HasRequirement(robot.Need)).ToList();
        for (var i = 0; i < Math.Min(guests.Count, robot.SecondsLeft.Length); i++)
        {
            if (robot.SecondsLeft[i] <= 0) continue;
            var secondsOfCare = robot.SecondsLeft[i] - DELIVERY_APROX_DURATION
                - (robot.Shelf is { Storage.IsEmpty: true } shelf ? shelf.GetJobDuration() : 0);
            if (secondsOfCare < robot.JobDuration)
            {
                Begin(guests[i], robot.Area, robot.SecondsLeft[i]);
                robot.SecondsLeft[i] = -1;
                continue;
            }
            robot.SecondsLeft[i] = secondsOfCare - robot.JobDuration;
            guests[i].Requirements.DecreaseRequirement(robot.Need, 1);
            hasProgress = true;
        }
        return hasProgress;
    }

    /// <summary>One more, for whom the courier is spared: it may still be under way when the player comes back.</summary>
    private void Begin(ShelterPetController pet, ShelterAreaZoneController area, float secondsLeft)
    {
        if (!shelterZones.SendToProcessZone(pet, area.Id)) return;
        pet.Process.StartMaterialRequest();
        pet.Process.OnMaterialsDelivered();
        pet.SimulationTick(secondsLeft);
    }
}
