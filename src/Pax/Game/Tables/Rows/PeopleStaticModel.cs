namespace Torvane.Pax.Game;

public class PeopleStaticModel
{
    public string id = "";
    public string type = "";
}
