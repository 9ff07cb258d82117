using Pax.Engine;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Kit;
using Torvane.Lang;

namespace Torvane.Core;

/// <summary>A row of slots, each for items of one category or for all. Added items join the stack of the same template, whatever its size.</summary>
public class Inventory : IModel
{
    public delegate Inventory Factory(InventoryStaticModel template, InventoryDynamicModel data);

    private readonly IWarehouse<Item> itemsWarehouse;
    private readonly IKitDynamicModel gameDynamicModel;
    private readonly Log _log;

    public Inventory(
        InventoryStaticModel template, InventoryDynamicModel data, IWarehouse<Item> itemsWarehouse,
        IKitDynamicModel gameDynamicModel, World world)
    {
        this.itemsWarehouse = itemsWarehouse;
        this.gameDynamicModel = gameDynamicModel;
        _log = world.Log;
        Init(template, data);
    }

    public InventoryStaticModel Template { get; private set; } = null!;
    public InventoryDynamicModel Data { get; private set; } = null!;

    /// <summary>The category that each slot accepts, by its position. Includes the slots that the inventory gets with later levels.</summary>
    public ItemCategory[] CategoriesAllowed { get; private set; } = [];

    public virtual string Id { get => Data.id; set => Data.id = value; }
    public string TemplateId => Template.id;
    public bool IsOwnerAffected => Template.affect_owner;
    public int Level => Data.level;
    public int Size => Template.size[Level];
    public int UpgradeCost => Template.upgrade_cost[Level];

    public virtual void Init(InventoryStaticModel template, InventoryDynamicModel data)
    {
        Template = template;
        Data = data;
        var categoryNames = template.slot_groups;
        var slotsAtHighestLevel = template.size[^1];
        CategoriesAllowed = EnumBaseType.Parse<ItemCategory>(
            Enumerable.Range(0, slotsAtHighestLevel).Select(slot => categoryNames[Math.Min(slot, categoryNames.Length - 1)]), _log);
    }

    public Item? GetItemBySlotPosition(int sourceSlotId) => itemsWarehouse.Find(Data.GetSlotByPosition(sourceSlotId).itemId);
    public Item? GetItemById(string itemId) => Contains(itemId) ? itemsWarehouse.Find(itemId) : null;
    public List<Item> GetItems() => [.. Data.slots.Select(slot => itemsWarehouse.Find(slot.itemId)).OfType<Item>()];
    public bool Contains(string itemId) => Data.GetSlotByItemId(itemId) != Slot.NullSlot;

    /// <summary>
    /// Returns the first stack of this template that isn't empty. If all of them are empty, returns the last one. Returns null if there is none.
    /// </summary>
    public Item? GetitemByTemplate(string templateName)
    {
        Item? lastEmptyStack = null;
        foreach (var stack in GetItems())
        {
            if (stack.TemplateId != templateName) continue;
            if (stack.Quantity > 0) return stack;
            lastEmptyStack = stack;
        }
        return lastEmptyStack;
    }

    public int GetSlotPostion(string itemID) => Data.GetSlotByItemId(itemID).position;

    /// <summary>
    /// Returns the index of the slot whose stack has the item's template, or −1. If there is no such stack, the item is also added to the items
    /// warehouse, but not to this inventory.
    /// </summary>
    public int GetSlotPostion(Item item)
    {
        if (GetitemByTemplate(item.TemplateId) is { } stackOfSameTemplate) return GetSlotPostion(stackOfSameTemplate.Id);
        itemsWarehouse.Register(item.Id, item);
        return GetSlotPostion(item.Id);
    }

    /// <summary>Whether the slot accepts the item's category, and is empty or contains a stack of the same template.</summary>
    public bool IsValidSlot(int slotIndex, Item item)
    {
        if (!AcceptsCategory(slotIndex, item)) return false;
        var isEmpty = Data.GetSlotByPosition(slotIndex) == Slot.NullSlot;
        return isEmpty || GetItemBySlotPosition(slotIndex)?.TemplateId == item.TemplateId;
    }

    public bool AcceptsCategory(int slotIndex, Item item)
    {
        var allowedCategory = CategoriesAllowed[slotIndex];
        return allowedCategory == ItemCategory.ALL || item.Categories.Contains(allowedCategory);
    }

    public bool CanStoreItem(Item item) => FindValidSlot(item) is not null;
    public bool AddItem(Item item) => FindValidSlot(item) is { } position && AddToStackOrSlot(position, item);
    public bool AddItemAtSlot(int slotPosition, Item item) => IsValidSlot(slotPosition, item) && AddToStackOrSlot(slotPosition, item);

    public void SetOrRemoveSlot(int sourceSlotId, string? targetItemId) => Data.SetOrRemoveSlot(sourceSlotId, targetItemId);
    public void Remove(Slot slot) => Data.RemoveSlot(slot);

    /// <summary>Removes the item from this inventory. The player still owns it.</summary>
    public void Remove(Item craftItem) => Data.RemoveSlot(Data.GetSlotByItemId(craftItem.Id));

    /// <summary>Empties a slot and deletes its item from the player's data.</summary>
    public void RemoveSlot(int slotId)
    {
        var itemId = Data.GetSlotByPosition(slotId).itemId;
        Data.RemoveSlot(slotId);
        itemsWarehouse.Unregister(itemId);
        gameDynamicModel.RemoveItem(itemId);
    }

    private int? FindValidSlot(Item item)
    {
        for (var i = 0; i < CategoriesAllowed.Length; i++)
            if (IsValidSlot(i, item)) return i;
        return null;
    }

    private bool AddToStackOrSlot(int position, Item item)
    {
        if (Contains(item.Id)) return false;
        if (GetitemByTemplate(item.TemplateId) is { } stack) stack.Quantity += Math.Max(1, item.Quantity);
        else Data.SetSlot(position, item.Id);
        return true;
    }
}
