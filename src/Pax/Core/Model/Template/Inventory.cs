namespace Torvane.Core;

public class Inventory(InventoryStaticModel template, InventoryDynamicModel data) : IModel
{
    public delegate Inventory Factory(InventoryStaticModel template, InventoryDynamicModel data);

    public InventoryStaticModel Template => template;
    public InventoryDynamicModel Data => data;
    public string Id { get => data.id; set => data.id = value; }
}
