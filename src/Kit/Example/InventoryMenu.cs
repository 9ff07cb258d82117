using System.Numerics;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Systems;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>Menu with the player's bag and equipment. Items can be dragged to another slot or to the bin.</summary>
public sealed class InventoryMenu : Menu
{
    private InventoryWidget _inventoryWidget = null!, _equipmentWidget = null!;
    private ItemInfoWidget _info = null!;
    private Label _result = null!;

    [Inject] private readonly ItemSystem _itemSystem = null!;
    [Inject] private readonly IWarehouse<Inventory> _inventoryWarehouse = null!;
    [Inject] private readonly IKitDynamicModel _gameDynamicModel = null!;

    /// <summary>The layer above the rest of the menu to which an item belongs while it is dragged.</summary>
    public Area DraggingLayer { get; private set; } = null!;

    protected override void Compose(Layout ui)
    {
        var bin = ui.Card(ui.Label("Bin", TextStyle.CardTitle, "Throw away")).High(64);
        bin.Object.Add<RemoveItemSlotWidget>();
        ExampleParts.Popup(ui, "Inventory", "toys",
            ui.Label("WornTitle", TextStyle.RowTitle, "Worn"), _equipmentWidget = InventoryWidget.Make(ui, "Equipment", this).High(84),
            ui.Label("BagTitle", TextStyle.RowTitle, "Bag"), _inventoryWidget = InventoryWidget.Make(ui, "Inventory", this).High(170),
            bin, _result = ui.Label("Result", TextStyle.Caption).High(18),
            _info = ItemInfoWidget.Make(ui, this));
        DraggingLayer = Object.AddChild("Dragged").Add<Area>().Fill();
    }

    protected override void PreShow()
    {
        _inventoryWidget.Inventory = FindInventory("PLAYERBASE");
        _equipmentWidget.Inventory = FindInventory("EQUIPMENT");
        _result.Text = "";
        _info.Object.ActiveSelf = false;
        Refresh();
    }

    public void ShowInfo(Item item) => _info.Show(item);

    public void TrySwapItems(InventorySlotWidget source, InventorySlotWidget target) => ShowResult(
        _itemSystem.MoveOrSwap(source.Inventory.Id, source.SlotId, target.Inventory.Id, target.SlotId));

    /// <summary>Removes all items of a stack.</summary>
    public void RemoveItem(InventorySlotWidget slot, Item item) =>
        ShowResult(_itemSystem.Remove(slot.Inventory.Id, slot.SlotId, item.Quantity));

    public void CraftItem(Item item, int quantity) => ShowResult(_itemSystem.CraftItem(item, _inventoryWidget.Inventory!, null, quantity));
    public void ImproveItem(Item item) => ShowResult(_itemSystem.ImproveItem(item.Id, _inventoryWidget.Inventory!, null));

    private void ShowResult(int code)
    {
        _result.Text = code == ErrorCodes.ItemsNone ? "" : $"errorCode: {code}";
        Refresh();
    }

    private void Refresh()
    {
        _inventoryWidget.RefreshSlots();
        _equipmentWidget.RefreshSlots();
    }

    private Inventory? FindInventory(string templateId) =>
        _inventoryWarehouse.Find(_gameDynamicModel.GetInventoryByTemplateId(templateId)?.id);
}

/// <summary>Shows the slots of one inventory. Shows nothing if the player doesn't have that inventory.</summary>
public sealed class InventoryWidget : Component
{
    private Repeated<InventorySlotWidget> _slots = null!;

    public Inventory? Inventory { get; set; }

    public static InventoryWidget Make(Layout ui, string name, InventoryMenu menu)
    {
        var grid = ui.Grid(60, 80);
        grid.Object.Name = name;
        return grid.Object.Add<InventoryWidget>(widget => widget._slots = new Repeated<InventorySlotWidget>(
            grid, (parts, slotIndex) => InventorySlotWidget.Make(parts, slotIndex, widget, menu)));
    }

    public void RefreshSlots() => _slots.Show(
        [.. Enumerable.Range(0, Inventory?.Size ?? 0)], (slot, slotIndex) => slot.Show(Inventory!.GetItemBySlotPosition(slotIndex)));
}

/// <summary>One slot of an inventory, with the item in it.</summary>
public sealed class InventorySlotWidget : Component
{
    private InventoryItemWidget _item = null!;
    private InventoryWidget _grid = null!;

    public int SlotId { get; private set; }
    public Inventory Inventory => _grid.Inventory!;

    public static InventorySlotWidget Make(Layout ui, int slotIndex, InventoryWidget grid, InventoryMenu menu)
    {
        var ground = ui.Card().Size(60, 80);
        ground.Object.Name = $"Slot{slotIndex}";
        var slot = ground.Object.Add<InventorySlotWidget>(made =>
        {
            made.SlotId = slotIndex;
            made._grid = grid;
        });
        slot._item = InventoryItemWidget.Make(new Layout(ground.Object), slot, menu);
        return slot;
    }

    public void Show(Item? item) => _item.SetItem(item);
    public bool CanStoreItem(Item item) => Inventory.IsValidSlot(SlotId, item);
}

/// <summary>The item in a slot. The player can drag it, and a click shows its details.</summary>
public sealed class InventoryItemWidget : Component, IPointerClick, IPointerDown, IBeginDrag, IDrag, IEndDrag
{
    private Picture _icon = null!;
    private Label _quantityLabel = null!;
    private InventorySlotWidget _slot = null!;
    private InventoryMenu _menu = null!;
    private Item? _item;
    private Vector2 _pointerOffset;

    public static InventoryItemWidget Make(Layout ui, InventorySlotWidget slot, InventoryMenu menu)
    {
        var icon = ui.Icon("toys", 42);
        icon.CatchesPointer = true;
        var quantity = ui.Label("Quantity", TextStyle.CardTitle).Size(60, 20).At(Points.Foot, Points.Foot, 0, -20);
        Layout.Put(icon, quantity);
        icon.Object.Name = "Item";
        var item = icon.Object.Add<InventoryItemWidget>(made =>
        {
            made._icon = icon;
            made._quantityLabel = quantity;
            made._slot = slot;
            made._menu = menu;
        });
        icon.Object.Add<Group>();
        item.ResetPosition();
        return item;
    }

    public void SetItem(Item? item)
    {
        _item = item;
        Object.ActiveSelf = item is not null;
        if (item is null) return;
        _icon.Image = ExampleParts.IconOf(item.TemplateId) ?? "question";
        _quantityLabel.Text = $"{item.Quantity}";
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (_item is not null && !e.IsDragging) _menu.ShowInfo(_item);
    }

    public void OnPointerDown(PointerEvent e) => _pointerOffset = Object.Area!.FromScreen(e.Position);

    public void OnBeginDrag(PointerEvent e)
    {
        // Otherwise the dragged item itself would be found under the pointer.
        Object.Get<Group>()!.CatchesPointer = false;
        Object.SetParent(_menu.DraggingLayer.Object, keepWorldPose: false);
        OnDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        this.At(Points.Middle, Points.Middle);
        var layer = _menu.DraggingLayer;
        Object.Area!.AnchoredPosition = layer.FromScreen(e.Position) - layer.Rect.Center - _pointerOffset;
    }

    public void OnEndDrag(PointerEvent e)
    {
        ReturnToSlot();
        if (_item is not { } item || e.Over is not { } over) return;
        var isOverBin = over.GetAbove<RemoveItemSlotWidget>() is not null;
        if (over.GetAbove<InventorySlotWidget>() is { } target && target != _slot && target.CanStoreItem(item))
            _menu.TrySwapItems(_slot, target);
        else if (isOverBin) _menu.RemoveItem(_slot, item);
    }

    private void ReturnToSlot()
    {
        Object.Get<Group>()!.CatchesPointer = true;
        ResetPosition();
    }

    private void ResetPosition()
    {
        Object.SetParent(_slot.Object, keepWorldPose: false);
        this.At(Points.Middle, Points.Middle, 0, 9);
    }
}

/// <summary>Marks the bin: items that are dropped on it are removed.</summary>
public sealed class RemoveItemSlotWidget : Component;

/// <summary>Details of an item, with buttons to craft and to improve it. It closes when the player presses somewhere else.</summary>
public sealed class ItemInfoWidget : Component, IFrame
{
    private Label _name = null!, _kind = null!, _description = null!;
    private Item _item = null!;

    public static ItemInfoWidget Make(Layout ui, InventoryMenu menu)
    {
        ItemInfoWidget widget = null!;
        var name = ui.Label("Name", TextStyle.RowTitle);
        var kind = ui.Label("Kind", TextStyle.Body);
        var description = ui.Label("Description", TextStyle.Second);
        var buttons = ui.Cards(
            ExampleParts.Button(ui, "CraftButton", "Craft one", () => menu.CraftItem(widget._item, 1)).High(44),
            ExampleParts.Button(ui, "CraftThreeButton", "Craft three", () => menu.CraftItem(widget._item, 3)).High(44),
            ExampleParts.Button(ui, "ImproveButton", "Improve", () => menu.ImproveItem(widget._item)).High(44));
        widget = ui.Panel(name, kind, description, buttons).Object.Add<ItemInfoWidget>(info =>
        {
            info._name = name;
            info._kind = kind;
            info._description = description;
        });
        return widget;
    }

    public void Show(Item item)
    {
        _item = item;
        Object.ActiveSelf = true;
        _name.Text = item.Id;
        _kind.Text = $"{item.Type}: {string.Join<Lang.EnumBaseType>(", ", item.Categories)}, level {item.Level}";
        _description.Text = item.DescriptionKey;
    }

    public void OnFrame(float seconds)
    {
        var area = Object.Area!;
        if (World.Input.WentDown && !area.Rect.Contains(area.FromScreen(World.Input.Position))) Object.ActiveSelf = false;
    }
}
