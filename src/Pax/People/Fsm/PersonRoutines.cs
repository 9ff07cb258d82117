using System.Collections;
using System.Numerics;
using Torvane.Modules.People.Runtime.Secondary;

namespace Torvane.Pax.People;

/// <summary>Walks a person to a point, over several frames. Stopped half-way, it no longer listens to them.</summary>
public class PersonGoToPoint(PeopleController person, Vector3 point) : IPeopleNavigationEventsListener
{
    private bool _hasEnded;

    public bool HasArrived { get; private set; }

    public virtual IEnumerator Execute()
    {
        if (person.Navigation is not { } navigation) yield break;
        navigation.Stop();
        navigation.AddExternalEventsListener(this);
        try
        {
            navigation.MoveTo(point);
            while (!_hasEnded) yield return null;
        }
        finally { navigation.RemoveExternalEventsListener(this); }
    }

    void IPeopleNavigationEventsListener.OnTargetPointReached(PeopleController walker) => HasArrived = _hasEnded = true;
    void IPeopleNavigationEventsListener.OnNavigationError(string errorMessage) => _hasEnded = true;
}

/// <summary>Walks a person to a place. At its end they stand exactly there and look as the place does, unless told otherwise.</summary>
public sealed class PersonGoToSlot(PeopleController person, BaseSlotView slot)
    : PersonGoToPoint(person, (slot.remotePoint ?? slot.Object).Position)
{
    private readonly PeopleController _person = person;

    public bool teleportOnArrival = true;

    public PersonGoToSlot(PeopleController person, SlotController slot) : this(person, (BaseSlotView)slot.view!) { }

    public override IEnumerator Execute()
    {
        yield return base.Execute();
        if (!HasArrived || !teleportOnArrival || _person is not { Navigation: { } navigation, BaseView: { } view }) yield break;
        navigation.Teleport(slot.Position, view.Rotation);
        navigation.Rotate(slot.Rotation); // They turn round while they sit down, and nobody waits for it.
    }
}

/// <summary>Joins the line of a room and, where there are chairs, sits down on a free one.</summary>
public sealed class PersonWaitQueue(PaxPeopleController person, PaxZoneController zone)
{
    private readonly ZoneQueueSubController _queue = (zone as IQueueZone)?.GetZoneQueueSubController()
        ?? throw new ArgumentException($"Zone {zone.model.id} is not a IQueueZone");

    /// <summary>Enqueued from where they are, without going to the end of the line first.</summary>
    public bool skipEntry;

    /// <summary>They sat here when the game was saved, and sit at once again: else all would come through the door as one.</summary>
    public bool isBack;

    /// <summary>What they wait on; without one they stand in line.</summary>
    public eSlotType? WaitSlot { get; init; }

    /// <summary>In the line, and on a chair if one was asked for.</summary>
    public bool HasSucceeded { get; private set; }

    public IEnumerator Execute()
    {
        if (isBack && TrySitAgain()) yield break;
        if (!skipEntry && _queue.queueController is { } line)
        {
            var entry = new PersonGoToPoint(person, line.GetEntryPosition());
            yield return entry.Execute();
            if (!entry.HasArrived) yield break;
        }
        // First in the line, then in the zone: whoever comes from elsewhere walks up, and then looks for a chair.
        if (!_queue.TryToEnqueue(person.Queue)) yield break;
        person.AssociatedZone.AssociateZone(zone, callAssociateEvent: true);
        if (WaitSlot is not { } kind)
        {
            HasSucceeded = true;
            yield break;
        }
        if (FindChair(kind) is not { } chair) yield break;
        person.Slot.LockSlot(chair);
        var walk = new PersonGoToSlot(person, chair);
        yield return walk.Execute();
        if (walk.HasArrived) Sit();
    }

    private SlotController? FindChair(eSlotType kind) => zone.Slots.GetRandomSlot(slot => slot.IsFree && slot.Type == (int)kind);

    /// <summary>False if all chairs are taken. Then they come in like everybody: somebody may have been called until then.</summary>
    private bool TrySitAgain()
    {
        if (WaitSlot is not { } kind || FindChair(kind) is not { view: { } place } chair || !_queue.TryToEnqueue(person.Queue)) return false;
        person.AssociatedZone.AssociateZone(zone, callAssociateEvent: true);
        person.Slot.LockSlot(chair);
        person.Navigation?.Teleport(place.Position, place.Rotation);
        Sit();
        return true;
    }

    private void Sit()
    {
        if (person.Slot.CurrentAnimation is { } animation) person.Animation?.PlayAnimation(animation);
        HasSucceeded = true;
    }
}

public static class PersonRoutines
{
    /// <summary>
    /// Plays it once, to its end or until something else is played. Without such an animation it is over at once.
    /// </summary>
    public static IEnumerator PlayToEnd(PeopleController person, string animation)
    {
        if (person.BaseView?.Animator is not { } animator || animator.Clips.Find(animation) is not { } clip) yield break;
        person.Animation?.PlayAnimation(animation);
        yield return null;
        while (!animator.IsDestroyed && animator.Clip == clip && animator.Progress < 1) yield return null;
    }

    /// <summary>Waits until whoever belongs to the place that this one depends on has sat down there.</summary>
    public static IEnumerator WaitForDependency(SlotController slot)
    {
        while (!slot.IsPersonInSlotDependency) yield return null;
    }
}
