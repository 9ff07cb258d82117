
namespace Torvane.Pax.Game;

public sealed class PaxManagerStaticModel : ManagerStaticModel
{
    public string gender = "";

    /// <summary>Leaves when the season is over.</summary>
    public bool isSeasonal;
}
