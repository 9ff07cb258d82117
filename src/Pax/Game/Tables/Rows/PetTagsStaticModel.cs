namespace Torvane.PetTags;

public sealed class PetTagsStaticModel
{
    public string id = "";
}
