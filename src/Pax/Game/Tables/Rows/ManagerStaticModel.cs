namespace Torvane.Pax.Game;

public class ManagerStaticModel
{
    public string id = "";
    public string type = "";
    public string subtype = "";

    /// <summary>The bonus of one manager.</summary>
    public float value;
}
