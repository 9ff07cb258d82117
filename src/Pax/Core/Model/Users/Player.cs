namespace Torvane.Core;

public class PlayerDynamicModel
{
    public string[]? ownedCharactersId;
    public string[]? ownedItemsId;
    public string[]? ownedBuildingsId;
}
