using Pax.Engine;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.Pets;

/// <summary>
/// Somebody from the garden takes a guest in trouble to an office, and brings it back. If anything goes wrong on the way he waits
/// a little and queues again.
/// </summary>
public sealed class CarerGraph : OfficeGuestGraph
{
    public CarerGraph()
    {
        State("Fetch", new GoToShelterHome(isTeleport: true)).Then("Pick");
        State("Pick", new PickPetFromShelter()).Then("Queue");
        State("Queue", new EnterEmergencyQueue()).On(QUEUE_FINISH, "Meet");
        State("Meet", new ClientAssociateToOffice()).On(FORCE_DROP_PET, "Sit down");
        SitsBeforeLawyer();
        State("Done", new PeopleFreeCurrentSlot(), new CarerIsPetDefended()).On(YES, "Return").On(NO, "Again");
        State("Again", new ClientCleanUp(), new PeopleWait(3, 5)).Then("Queue");
        State("Return", new GoToShelterHome(isTeleport: false)).On(NAVIGATION_COMPLETED, "Leave").On(NAVIGATION_ERROR, "Jump")
            .On(ERROR, "Jump");
        State("Jump", new GoToShelterHome(isTeleport: true)).Then("Leave");
        State("Leave", new LeaveHealedPetInShelter());
        FromAny(CLIENT_PROCESSED, "Done");
        foreach (var mishap in (string[])[QUEUE_FAILED, NO_OFFICE, QUEUE_TIMEOUT, QUEUE_CLOSE, LAWYER_NOT_AVAILABLE, ERROR])
            FromAny(mishap, "Again");
        HandsBack(CLIENT_LEAVE);
    }
}

/// <summary>Something that a carer does for his guest.</summary>
public abstract class CarerAction : PaxPeopleFsmBaseAction
{
    [Inject] protected readonly ShelterService _shelterService = null!;
    [Inject] protected readonly ClientsSystem _clientsSystem = null!;

    protected ClientController Client => (ClientController)Person;

    /// <summary>None if somebody has taken it home meanwhile: then there is nothing left to do.</summary>
    protected ShelterPetController? FindPet()
    {
        var pet = Client.ClientModel.ShelterPetID is { } id ? _shelterService.FindPetByID(id) : null;
        if (pet is not null) return pet;
        World.Log.Info($"Shelter pet with PetID {Client.ClientModel.ShelterPetID} no exists.");
        _clientsSystem.RemoveClient(Client);
        return null;
    }
}

/// <summary>To the place beside the basket.</summary>
public sealed class GoToShelterHome(bool isTeleport) : CarerAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    protected override void OnEnter()
    {
        if (FindPet() is not { } pet) return;
        var basket = _zonesSystem.Find(pet.PetModel.HomeZoneId);
        if (basket?.Slots.Slots.FirstOrDefault(slot => slot.Type == (int)eSlotType.Worker)?.view is not { } place)
        {
            // He is as near as one can get.
            Tell(NAVIGATION_COMPLETED);
            Finish();
        }
        else if (isTeleport)
        {
            Person.Navigation?.Teleport(place.Position, place.Rotation);
            Finish();
        }
        else Person.Navigation?.MoveTo(place.Position, place.Rotation);
    }
}

public sealed class PickPetFromShelter : CarerAction
{
    protected override void OnEnter()
    {
        if (FindPet() is not { } pet) return;
        pet.View?.Hide();
        _clientsSystem.SpawnCompanionPet(Client, pet.PetModel);
        Client.UpdateWalkType();
        Finish();
    }
}

/// <summary>Whether the guest was defended: the office may also have sent them away.</summary>
public sealed class CarerIsPetDefended : CarerAction
{
    protected override void OnEnter() => Tell(Client.PetManagement.Pet?.Treatment.IsHealthy == true ? YES : NO);
}

/// <summary>The guest is back in its basket, and he has nothing to do with it any more: in new trouble it goes with somebody else.</summary>
public sealed class LeaveHealedPetInShelter : CarerAction
{
    protected override void OnEnter()
    {
        if (FindPet() is not { } pet) return;
        Client.PetManagement.DestroyPet();
        Client.UpdateWalkType();
        _shelterService.BringBack(pet);
        Client.ClientModel.ShelterPetID = null;
        Tell(CLIENT_LEAVE);
    }
}
