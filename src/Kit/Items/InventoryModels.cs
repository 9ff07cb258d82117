namespace Torvane.Core;

public class InventoryStaticModel
{
    public string id = "";
    public bool affect_owner;
    public int[] size = [];
    public string upgrade_resource = "";
    public int[] upgrade_cost = [];
    public string[] slot_groups = [];
}

/// <summary>A slot of an inventory that contains an item.</summary>
public class Slot
{
    /// <summary>Returned by searches that find no slot. Compare with it by reference.</summary>
    public static readonly Slot NullSlot = new();

    public int position = -1;
    public string itemId = "";
}

public class InventoryDynamicModel
{
    public string id = null!;
    public string templateId = null!;
    public int level;

    private readonly OrderedDictionary<int, Slot> _slots = [];

    /// <summary>Whether <see cref="slots"/> was ever set, even to an empty list.</summary>
    private bool _isWrittenEvenIfEmpty;

    /// <summary>The slots that contain an item.</summary>
    public Slot[] slots
    {
        get => [.. _slots.Values];
        set
        {
            _isWrittenEvenIfEmpty = true;
            _slots.Clear();
            foreach (var slot in value ?? []) _slots[slot.position] = slot;
        }
    }

    /// <summary>
    /// Whether <see cref="slots"/> are written to JSON. The serialiser finds this method by its name. False if no list was ever set and no slot is
    /// filled, so that merging this record into another one keeps the other's slots.
    /// </summary>
    public bool ShouldSerializeslots() => _isWrittenEvenIfEmpty || Count() > 0;

    public int Count() => _slots.Count;
    public Slot GetSlotByPosition(int position) => _slots.GetValueOrDefault(position, Slot.NullSlot);
    public Slot GetSlotByItemId(string itemId) => _slots.Values.FirstOrDefault(slot => slot.itemId == itemId, Slot.NullSlot);

    public void SetSlot(int position, string itemId)
    {
        if (_slots.TryGetValue(position, out var slot)) slot.itemId = itemId;
        else _slots.Add(position, new Slot { position = position, itemId = itemId });
    }

    public void RemoveSlot(int position) => _slots.Remove(position);
    public void RemoveSlot(Slot slot) => RemoveSlot(slot.position);

    public void SetOrRemoveSlot(int position, string? itemId)
    {
        if (string.IsNullOrEmpty(itemId)) RemoveSlot(position);
        else SetSlot(position, itemId);
    }
}
