
namespace Torvane.Pax.Game;

/// <summary>
/// The offer of coins for a video. The next offer comes after `initialDelay` plus a random value of `delay`, both in seconds. Its amount is
/// multiplied by a random value of `multiplier`.
/// </summary>
public sealed class PaxVipStaticModel : VipStaticModel
{
    public float initialDelay;
    public float[] delay = [];
    public float[] multiplier = [];
}
