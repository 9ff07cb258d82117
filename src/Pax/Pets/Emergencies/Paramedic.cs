using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>A person who accompanies a new shelter pet to its basket in the shelter. The game doesn't create any yet.</summary>
public sealed class ParamedicController : PaxPeopleController
{
    [Inject] private readonly PetsSystem _pets = null!;

    public PetsSubController PetManagement { get; private set; } = null!;

    /// <summary>The shelter pet to whose basket the paramedic goes. Set it before the paramedic is spawned.</summary>
    public ShelterPetController? ShelterPetAssigned { get; set; }

    protected override void InitializeInternal()
    {
        base.InitializeInternal();
        PetManagement = new PetsSubController(this, _pets);
    }

    protected override void TickInternal(float deltaTime) => PetManagement.Tick();

    protected override void DisposeInternal()
    {
        PetManagement.DestroyPet();
        base.DisposeInternal();
    }
}

/// <summary>State machine of a paramedic: he hurries to the shelter pet's basket, and walks at his usual speed after that.</summary>
public sealed class ParamedicGraph : PaxPeopleGraph
{
    public ParamedicGraph()
    {
        var usualSpeed = Variable("usualSpeed", 0f);
        State("Work", new UpdateMovingSpeed { newSpeed = 3, originalSpeed = usualSpeed }, new GoToShelter())
            .On(PeopleEvents.NAVIGATION_COMPLETED, "Leave").On(PeopleEvents.NAVIGATION_ERROR, "Leave");
        State("Leave", new LeavePetInShelter(), new UpdateMovingSpeed { setOriginalSpeed = true, originalSpeed = usualSpeed });
    }
}

public abstract class FsmParamedicAction : PaxPeopleFsmBaseAction
{
    protected ParamedicController? Paramedic => Person as ParamedicController;
}

/// <summary>Sends the paramedic to the place beside the shelter pet's basket.</summary>
public sealed class GoToShelter : FsmParamedicAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    protected override void OnEnter()
    {
        var basket = _zonesSystem.Find(Paramedic?.ShelterPetAssigned?.PetModel.HomeZoneId ?? "");
        if (basket?.Slots.Slots.FirstOrDefault(slot => slot.Type == (int)eSlotType.Worker)?.view is { } place)
            Person.Navigation?.MoveTo(place.Position, place.Rotation);
    }
}

/// <summary>Does nothing, since the shelter pet already lives in its basket. Finishes at once.</summary>
public sealed class LeavePetInShelter : FsmParamedicAction { protected override void OnEnter() => Finish(); }
