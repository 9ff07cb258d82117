namespace Torvane.Pax.Game;

public sealed class PetTagsStaticModel
{
    public string id = "";
}
