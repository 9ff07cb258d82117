namespace Torvane.Pax.Game;

public class ManagerStaticModel
{
    public string id = "";
    public string type = "";
    public string subtype = "";

    /// <summary>The bonus that this manager brings.</summary>
    public float value;
}
