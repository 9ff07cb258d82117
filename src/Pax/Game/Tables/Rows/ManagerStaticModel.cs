namespace Torvane.Pax.Game;

public class ManagerStaticModel
{
    public string id = "";
    public string type = "";
    public string subtype = "";

    /// <summary>
    /// The bonus that this helper brings: 0.5 adds 50%. His type says to what, such as the fees of cases or the capacity of the piggy bank. 0 for
    /// helpers who do something else.
    /// </summary>
    public float value;
}
