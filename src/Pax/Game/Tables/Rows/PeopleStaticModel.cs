namespace Torvane.People;

public class PeopleStaticModel
{
    public string id = "";
    public string type = "";
}
