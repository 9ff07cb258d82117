
namespace Torvane.Pax.Game;

/// <summary>A gift of money for a video. Times in seconds.</summary>
public sealed class PaxVipStaticModel : VipStaticModel
{
    public float initialDelay;
    public float[] delay = [];
    public float[] multiplier = [];
}
