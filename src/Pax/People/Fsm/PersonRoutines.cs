using System.Collections;
using System.Numerics;
using Torvane.Modules.People.Runtime.Secondary;

namespace Torvane.Pax.People;

/// <summary>A coroutine that walks a person to a point. Afterwards <see cref="HasArrived"/> says whether the person got there.</summary>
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

    void IPeopleNavigationEventsListener.OnTargetPointReached(PeopleController walker)
    {
        HasArrived = true;
        _hasEnded = true;
    }

    void IPeopleNavigationEventsListener.OnNavigationError(string errorMessage) => _hasEnded = true;
}

/// <summary>
/// A coroutine that walks a person to a slot, such as a chair. Unless <see cref="teleportOnArrival"/> is off, the person is then put exactly
/// on the slot and turns to its direction.
/// </summary>
public sealed class PersonGoToSlot(PeopleController person, BaseSlotView slot)
    : PersonGoToPoint(person, (slot.remotePoint ?? slot.Object).Position)
{
    private readonly PeopleController _person = person;

    public bool teleportOnArrival = true;

    public PersonGoToSlot(PeopleController person, SlotController slot) : this(person, (BaseSlotView)slot.view!) { }

    public override IEnumerator Execute()
    {
        yield return base.Execute();
        if (!HasArrived || !teleportOnArrival) yield break;
        if (_person is not { Navigation: { } navigation, BaseView: { } view }) yield break;
        navigation.Teleport(slot.Position, view.Rotation);
        navigation.Rotate(slot.Rotation); // The coroutine doesn't wait for the end of this turn.
    }
}

/// <summary>A coroutine that puts a person into a room's queue and, if <see cref="WaitSlot"/> is set, on a free chair there.</summary>
public sealed class PersonWaitQueue(PaxPeopleController person, PaxZoneController zone)
{
    private readonly ZoneQueueSubController _queue = (zone as IQueueZone)?.GetZoneQueueSubController()
        ?? throw new ArgumentException($"Zone {zone.model.id} is not a IQueueZone");

    /// <summary>Whether the person joins the queue without walking to its entry first.</summary>
    public bool skipEntry;

    /// <summary>
    /// Whether the person waited here when the game was saved. Such people sit down at once: otherwise all of them would walk in from the
    /// same point together.
    /// </summary>
    public bool isRestored;

    /// <summary>The type of slot to sit on while waiting. Null if people stand in this queue.</summary>
    public eSlotType? WaitSlot { get; init; }

    /// <summary>Whether the person is in the queue and, if <see cref="WaitSlot"/> is set, has sat down.</summary>
    public bool HasJoined { get; private set; }

    public IEnumerator Execute()
    {
        if (isRestored && TryRestoreSeat()) yield break;
        if (!skipEntry && _queue.queueController is { } queue)
        {
            var entry = new PersonGoToPoint(person, queue.GetEntryPosition());
            yield return entry.Execute();
            if (!entry.HasArrived) yield break;
        }
        if (!_queue.TryToEnqueue(person.Queue)) yield break;
        person.AssociatedZone.AssociateZone(zone, callAssociateEvent: true);
        if (WaitSlot is not { } slotType)
        {
            HasJoined = true;
            yield break;
        }
        if (FindChair(slotType) is not { } chair) yield break;
        person.Slot.LockSlot(chair);
        var walk = new PersonGoToSlot(person, chair);
        yield return walk.Execute();
        if (walk.HasArrived) Sit();
    }

    private SlotController? FindChair(eSlotType slotType) =>
        zone.Slots.GetRandomSlot(slot => slot.IsFree && slot.Type == (int)slotType);

    /// <summary>
    /// Puts a restored person back into the queue and on a chair at once. Returns false if no chair is free or the queue is full; then the
    /// person walks in like everybody else.
    /// </summary>
    private bool TryRestoreSeat()
    {
        if (WaitSlot is not { } slotType) return false;
        if (FindChair(slotType) is not { view: { } chairView } chair) return false;
        var isEnqueued = _queue.TryToEnqueue(person.Queue);
        if (!isEnqueued) return false;
        person.AssociatedZone.AssociateZone(zone, callAssociateEvent: true);
        person.Slot.LockSlot(chair);
        person.Navigation?.Teleport(chairView.Position, chairView.Rotation);
        Sit();
        return true;
    }

    private void Sit()
    {
        if (person.Slot.CurrentAnimation is { } animation) person.Animation?.PlayAnimation(animation);
        HasJoined = true;
    }
}

public static class PersonRoutines
{
    /// <summary>
    /// Plays an animation and waits until it has played once, or until another one is played. Doesn't wait if the person has no such
    /// animation.
    /// </summary>
    public static IEnumerator PlayToEnd(PeopleController person, string animation)
    {
        if (person.BaseView?.Animator is not { } animator || animator.Clips.Find(animation) is not { } clip) yield break;
        person.Animation?.PlayAnimation(animation);
        yield return null;
        while (!animator.IsDestroyed && animator.Clip == clip && animator.Progress < 1) yield return null;
    }

    /// <summary>
    /// Waits until somebody is in the slot that this slot depends on: for example, until a client sits on the chair before a lawyer's desk.
    /// </summary>
    public static IEnumerator WaitForDependency(SlotController slot)
    {
        while (!slot.IsPersonInSlotDependency) yield return null;
    }
}
