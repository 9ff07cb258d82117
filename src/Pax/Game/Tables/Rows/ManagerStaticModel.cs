namespace Torvane.Pax.Game;

public class ManagerStaticModel
{
    public string id = "";
    public string type = "";
    public string subtype = "";

    /// <summary>The bonus that this helper brings: 0.5 adds 50%. 0 for helpers who do something else.</summary>
    public float value;
}
