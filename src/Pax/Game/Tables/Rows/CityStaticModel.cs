namespace Torvane.Pax.Game;

public class CityStaticModel
{
    public string id = "";
    public string sceneName = "";
    public double initialMoney;
}

public sealed class PaxCityStaticModel : CityStaticModel;
