namespace Torvane.Pax.Game;

/// <summary>The next one is called as soon as a place of a kind is free in a zone, or in any part of it.</summary>
public sealed class AreThereFreeSlotsQueueConditionsController(PaxZoneController zone, eSlotType slotType)
    : IZoneQueueConditionsController
{
    public bool ShouldDequeue => GetFreeSlots().Any();

    /// <summary>The zone's own come first, then those of each part with all that lies in it.</summary>
    public IEnumerable<SlotController> GetFreeSlots() => FreeSlotsIn(zone);

    private IEnumerable<SlotController> FreeSlotsIn(PaxZoneController place) =>
        place.Slots.Slots.Where(slot => slot.IsFree && slot.Type == (int)slotType)
            .Concat(place.Hierarchy.FindAll<PaxZoneController>().SelectMany(FreeSlotsIn));
}
