using Newtonsoft.Json;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Core;

public enum GachaType { NONE, RESOURCES, RESEARCH, ITEMS, CHARACTERS, SKINS, CONSUMABLES }

/// <summary>One prize that the server has given the player, such as that of a prize draw.</summary>
public class GachaPrizesModel
{
    public string? type;
    public string? json;
    public int value;
    public bool highlight;
    public string[]? items_created;
    public string[]? characters_created;
    public int extraValue;
    public int extraGems;

    public GachaPrizesModel() { }

    public GachaPrizesModel(string type, string json, int value, bool highlight,
        string[] itemsCreated, string[] charactersCreated, int extraValue, int extraGems)
    {
        this.type = type;
        this.json = json;
        this.value = value;
        this.highlight = highlight;
        items_created = itemsCreated;
        characters_created = charactersCreated;
        this.extraValue = extraValue;
        this.extraGems = extraGems;
    }

    [JsonIgnore]
    public GachaType Type
    {
        get => type.ToEnum(GachaType.NONE);
        set => type = value.ToString();
    }
}
