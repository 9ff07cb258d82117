using Pax.Engine;

namespace Torvane.Zones;

/// <summary>The slots of a zone: the places where people stand, sit or work. Their order is that of the zone's view.</summary>
public sealed class ZoneSlotsSubController(ZoneController zone, World world, ISlotEventsListener? listener = null)
{
    private readonly List<SlotController> _slots = [];
    private IZoneView? _zoneView;

    public IReadOnlyList<SlotController> Slots => _slots;

    public void BindView(IZoneView zoneView)
    {
        _zoneView = zoneView;
        RefreshSlots();
    }

    public void UnbindView() => _zoneView = null;

    /// <summary>
    /// Takes over the slots that the view has now, since upgrades and furniture may have changed them. A person keeps the slot with the same index.
    /// </summary>
    public void RefreshSlots()
    {
        if (_zoneView?.Slots is not { } views) return;
        for (var i = 0; i < views.Count; i++)
        {
            if (i == _slots.Count) _slots.Add(new SlotController(zone, new SlotModel(i), listener));
            _slots[i].BindView(views[i]);
        }
        while (_slots.Count > views.Count)
        {
            _slots[^1].UnbindView();
            _slots.RemoveAt(_slots.Count - 1);
        }
    }

    public SlotController? FindSlot(int index) => index >= 0 && index < _slots.Count ? _slots[index] : null;

    public SlotController? FindSlot(ISlotView view)
    {
        foreach (var slot in _slots)
            if (slot.view == view) return slot;
        return null;
    }

    public List<SlotController> FindSlots(Predicate<SlotController> filter) => _slots.FindAll(filter);

    public bool HasFreeSlot(int type)
    {
        foreach (var slot in _slots)
            if (slot.IsFree && slot.Type == type) return true;
        return false;
    }

    public bool HasSlot(Predicate<SlotController> filter) => _slots.Exists(filter);

    public SlotController? GetRandomSlot(Predicate<SlotController> filter) =>
        FindSlots(filter) is { Count: > 0 } fitting ? world.Random.Pick(fitting) : null;
}
