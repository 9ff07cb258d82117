namespace Torvane.Pax.Game;

public class VipStaticModel
{
    public string id = "";
}
