namespace Torvane.Pax.Game;

/// <summary>
/// What a video does for a wait from `minTime` to just below `maxTime`, in seconds. `timeReduction` is chosen by the time that remains, `cooldown`
/// (the pause until the next video) and `adsPerProgressLimit` (the number of videos) by the whole wait.
/// </summary>
public sealed class ProgressTimeReductionTierStaticModel
{
    public int minTime;
    public int maxTime;
    public int timeReduction;
    public int cooldown;
    public int adsPerProgressLimit;
}
