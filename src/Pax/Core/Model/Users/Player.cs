namespace Torvane.Core;

public class PlayerDynamicModel
{
    public List<string>? ownedCharactersId;
    public List<string>? ownedItemsId;
    public List<string>? ownedBuildingsId;
}
