namespace Torvane.Core;

public class Item(ItemStaticModel template, ItemDynamicModel data) : IModel
{
    public delegate Item Factory(ItemStaticModel template, ItemDynamicModel data);

    public ItemStaticModel Template => template;
    public ItemDynamicModel Data => data;
    public string Id { get => data.id; set => data.id = value; }
}
