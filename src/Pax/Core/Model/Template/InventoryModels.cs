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

/// <summary>An occupied place of an inventory.</summary>
public class Slot
{
    /// <summary>What a lookup answers when it finds nothing; compare by reference.</summary>
    public static readonly Slot NullSlot = new();

    public int position = -1;
    public string itemId = "";
}

public class InventoryDynamicModel
{
    public string id = null!;
    public string templateId = null!;
    public int level;

    /// <summary>The occupied places.</summary>
    public Slot[]? slots;
}
