using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>Everybody who comes waits here for a free counter.</summary>
public sealed class ReceptionController(PaxZoneModel model) : BaseRoomController(model), IQueueZone
{
    /// <summary>Where people come into the street.</summary>
    public void PlaceAtEntry(PaxPeopleController person)
    {
        if (Slots.FindSlots(slot => slot.Type == (int)eSlotType.Entry).FirstOrDefault()?.view is { } entry)
            person.Navigation?.Teleport(entry.Position, entry.Rotation);
        else _world.Log.Error("Reception zone does not have a entry slot");
    }
}

/// <summary>
/// One counter of the reception: it calls the next client, and its receptionist writes down what the matter is.
/// </summary>
public sealed class ReceptionBoothController(PaxZoneModel model) : PaxEmployeeZoneController(model), IPaxJobDurationZone
{
    /// <summary>The first visitor shall not wait.</summary>
    private const float IntroSeconds = 2;

    [Inject] private readonly ITutorialsSystem _tutorials = null!;

    public PaxPeopleController? People { get; private set; }
    public ClientController? Client => People as ClientController;
    public bool HasClient => Client is not null;

    public bool CanRequestClient() => IsBuilt && !HasClient && HasFreeSlot(eSlotType.Client);

    public override void Tick(float deltaTime)
    {
        base.Tick(deltaTime);
        if (CanRequestClient() && Hierarchy.ParentZone is ReceptionController { Queue: { } queue }) queue.TryToDequeue();
    }

    public void AssociateClient(PaxPeopleController person)
    {
        People = person;
        Employee.AssociatedEmployee?.SendEvent(PeopleEvents.CLIENT_READY);
    }

    public void MakeClientLeave()
    {
        var person = People;
        People = null;
        person?.SendEvent(PeopleEvents.JOB_FINISHED);
    }

    public float GetJobDuration() => _tutorials.ActiveTutorial?.Id == nameof(eTutorial.INTRO)
        ? IntroSeconds : Hierarchy.ParentZone?.model is { } reception ? reception.GetJobDuration(reception.level) : 0;

    /// <summary>The chairs are the reception's.</summary>
    public override void UpdateChairs() => (Hierarchy.ParentZone as PaxZoneController)?.UpdateChairs();

    public bool HasFreeSlot(eSlotType slotType) => Slots.HasFreeSlot((int)slotType);
}
