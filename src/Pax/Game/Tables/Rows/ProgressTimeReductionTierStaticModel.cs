namespace Torvane.Pax.Game;

/// <summary>
/// How much a video shortens a wait that takes from `minTime` to just below `maxTime` in all. `cooldown` is the pause until the next video.
/// All times are in seconds.
/// </summary>
public sealed class ProgressTimeReductionTierStaticModel
{
    public int minTime;
    public int maxTime;
    public int timeReduction;
    public int cooldown;
    public int adsPerProgressLimit;
}
