namespace Torvane.Vip;

public class VipStaticModel
{
    public string id = "";
}
