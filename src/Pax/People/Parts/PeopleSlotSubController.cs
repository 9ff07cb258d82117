namespace Torvane.Pax.People;

/// <summary>The place that somebody has taken.</summary>
public sealed class PeopleSlotSubController(PaxPeopleController person)
{
    public SlotController? CurrentLockedSlot { get; private set; }

    /// <summary>What they do there; none where they just stand.</summary>
    public string? CurrentAnimation =>
        CurrentLockedSlot?.view is BaseSlotView { hasAnimationAssociated: true } view ? view.animationName : null;

    /// <summary>What they do there while the work goes on.</summary>
    public string? ProcessAnimation =>
        CurrentLockedSlot?.view is MiradorSlotView { hasAnimationAssociated: true, processAnimationName: not "" } view
        ? view.processAnimationName : null;

    /// <summary>The one taken before stays taken: whoever moves on frees it first.</summary>
    public void LockSlot(SlotController slot)
    {
        CurrentLockedSlot = slot;
        slot.Associate(person.model.id);
    }

    /// <summary>Somebody else may have got it meanwhile, and keeps it.</summary>
    public void FreeCurrentSlot()
    {
        if (CurrentLockedSlot is { } slot) TryFreeSlot(slot);
    }

    public void TryFreeSlot(SlotController slot)
    {
        if (CurrentLockedSlot == slot) CurrentLockedSlot = null;
        if (slot.PersonId == person.model.id) slot.Free();
    }
}
