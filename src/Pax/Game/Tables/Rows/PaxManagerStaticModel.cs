
namespace Torvane.Pax.Game;

public sealed class PaxManagerStaticModel : ManagerStaticModel
{
    public string gender = "";

    /// <summary>Whether this helper leaves when the season ends.</summary>
    public bool isSeasonal;
}
