using System.Collections;
using Pax.Engine;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.Pets;

/// <summary>A gardener in an area: looks after this and that, and lends a hand when a guest is served.</summary>
public sealed class ShelterWorkerGraph : PaxPeopleGraph
{
    public ShelterWorkerGraph()
    {
        State("Look round", new ShelterWorkerIdle()).On(ITEMS_REQUIRED, "Serve");
        State("Serve", new ShelterWorkerGrabAndDeliverItems()).Then("Look round");
        State("Lost", new PeopleWait(1, 3)).Then("Look round");
        FromAny(ERROR, "Lost");
    }
}

/// <summary>From one place of work to another, until somebody waits for what is there.</summary>
public sealed class ShelterWorkerIdle : PaxPeopleFsmBaseAction
{
    private const float SecondsBetweenLooks = 0.1f;

    [Inject] private readonly ShelterService _shelterService = null!;
    private SlotController? _current;

    protected override void OnEnter()
    {
        _current = null;
        if (Person.AssociatedZone.AssociatedZone is not ShelterAreaZoneController area)
        {
            var kind = Person.AssociatedZone.AssociatedZone?.model.template.zoneType;
            World.Log.Error($"ShelterWorker is associated to a {kind} zone, this is an error");
            return;
        }
        RunRoutine(Work(area));
        RunRoutine(Listen(area));
    }

    private IEnumerator Work(ShelterAreaZoneController area)
    {
        while (area.Slots.GetRandomSlot(slot => slot.Type == (int)eSlotType.Worker && slot != _current) is { } next)
        {
            _current = next;
            var walk = new PersonGoToSlot(Person, next);
            yield return walk.Execute();
            if (!walk.HasArrived) break;
            yield return PersonRoutines.PlayToEnd(Person, ((BaseSlotView)next.view!).animationName);
            yield return null; // Also where there is nothing to play.
        }
        Fail("Could not find any slot");
    }

    private IEnumerator Listen(ShelterAreaZoneController area)
    {
        while (area.StoredAmount == 0 || !IsAnybodyWaiting(area)) yield return Wait.Seconds(SecondsBetweenLooks);
        Tell(ITEMS_REQUIRED);
    }

    private bool IsAnybodyWaiting(ShelterAreaZoneController area)
    {
        for (var i = 0; i < _shelterService.ShelterPets.Count; i++)
            if (_shelterService.ShelterPets[i].Process is { IsRequestingMaterials: true } care && care.ProcessZoneId == area.Id)
                return true;
        return false;
    }
}

/// <summary>What is eaten comes by itself: it only looks like work.</summary>
public sealed class ShelterWorkerGrabAndDeliverItems : PaxPeopleFsmBaseAction
{
    protected override void OnEnter() => RunRoutine(Serve());

    private IEnumerator Serve()
    {
        yield return PersonRoutines.PlayToEnd(Person, "greet");
        Finish();
    }
}
