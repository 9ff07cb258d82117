using Pax.Engine;

namespace Torvane.Core;

using Torvane.Lang;
using Torvane.RPG.Stats;

public sealed class ItemCategory(string name) : EnumBaseType(name)
{
    public static readonly ItemCategory NONE = new("NONE");
    public static readonly ItemCategory WEAPON = new("WEAPON");
    public static readonly ItemCategory SHIELD = new("SHIELD");
    public static readonly ItemCategory HEAD = new("HEAD");
    public static readonly ItemCategory CHEST = new("CHEST");
    public static readonly ItemCategory FEET = new("FEET");
    public static readonly ItemCategory ONE_HAND = new("ONE_HAND");
    public static readonly ItemCategory EQUIPPABLE = new("EQUIPPABLE");
    public static readonly ItemCategory CONSUMABLE = new("CONSUMABLE");
    public static readonly ItemCategory CRAFTING = new("CRAFTING");
    public static readonly ItemCategory FRAGMENTS = new("FRAGMENTS");

    /// <summary>Slots with this category accept every item.</summary>
    public static readonly ItemCategory ALL = new("ALL");

    public override EnumBaseType GetDefaultValue() => NONE;
}

public sealed class ItemType(string name) : EnumBaseType(name)
{
    public static readonly ItemType NONE = new("NONE");
    public static readonly ItemType ITEM = new("ITEM");
    public static readonly ItemType CRAFTING = new("CRAFTING");
    public static readonly ItemType PETFRAGMENT = new("PETFRAGMENT");
    public static readonly ItemType SLOTITEM = new("SLOTITEM");
    public static readonly ItemType CHEST = new("CHEST");

    public override EnumBaseType GetDefaultValue() => NONE;
}

/// <summary>A stack of items of one template. Its <see cref="Modifiers"/> change the stats of the character who wears it.</summary>
public class Item : IModel
{
    public delegate Item Factory(ItemStaticModel template, ItemDynamicModel data);

    private static readonly StatModifierFactory s_modifiers = new();
    private readonly List<StatModifier> modifiers = [];
    private readonly Log _log;

    public Item(ItemStaticModel template, ItemDynamicModel data, World world)
    {
        _log = world.Log;
        Init(template, data);
    }

    public ItemStaticModel Template { get; private set; } = null!;
    public ItemDynamicModel Data { get; private set; } = null!;
    public ItemType Type { get; private set; } = ItemType.NONE;
    public ItemCategory[] Categories { get; private set; } = [];
    public IReadOnlyList<StatModifier> Modifiers => modifiers;

    public virtual string Id { get => Data.id; set => Data.id = value; }
    public string TemplateId => Template.id;

    /// <summary>The level as players see it, counted from 1.</summary>
    public int Level => Data.level + 1;
    public int Quantity { get => Data.quantity; set => Data.quantity = value; }
    public bool IsStackable => Template.is_stackable;
    public int StackSize => Template.stack_size;
    public string DescriptionKey => Template.definition_key;
    public string[]? StatsModified => Data.stats_modified;
    public string[]? StatsModifiedValues => Data.stats_modified_values;
    public string[] StatsStaticModified => Template.StatsModified;
    public string[] StatsStaticModifiedValues => Template.StatsModifiedValues;
    public string[] CraftingMaterials => Template.CraftingMaterials;
    public int[] CraftingAmount => Template.CraftingAmount;
    public string[] CraftingStats => Template.CraftingStats;
    public int[] CraftingStatsAmount => Template.CraftingStatsAmount;

    public virtual void Init(ItemStaticModel template, ItemDynamicModel data)
    {
        Template = template;
        Data = data;
        Type = EnumBaseType.Parse<ItemType>(template.type, _log);
        Categories = EnumBaseType.Parse<ItemCategory>(template.categories, _log);
        CreateAndSetModifiers();
    }

    /// <summary>
    /// Creates <see cref="Modifiers"/> anew from <see cref="Data"/>. Unequip the item first: a character who wears it would keep the old modifiers.
    /// </summary>
    public virtual void CreateAndSetModifiers()
    {
        modifiers.Clear();
        var names = Data.stats_modified ?? [];
        var values = Data.stats_modified_values ?? [];
        for (var i = 0; i < names.Length; i++)
        {
            if (names[i] == "") continue;
            var type = EnumBaseType.Parse<StatType>(names[i], _log);
            if (type == StatType.NONE) continue;
            modifiers.Add(s_modifiers.Parse(values[i], type, permanent: false, round: false, EStatValueType.Equipped));
        }
    }

    public virtual void LevelUp() => Data.level++;
    public virtual void Refresh() => CreateAndSetModifiers();

    public string GetCraftingCurrency() => Template.crafting_currency;
    public int GetCraftingCost() => Template.crafting_cost;
}
