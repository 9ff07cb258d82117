
namespace Torvane.Pax.Game;

/// <summary>
/// The offer of coins for a video. The next one comes after `initialDelay` and one value of `delay`, both in seconds; its amount is multiplied
/// by one value of `multiplier`.
/// </summary>
public sealed class PaxVipStaticModel : VipStaticModel
{
    public float initialDelay;
    public float[] delay = [];
    public float[] multiplier = [];
}
