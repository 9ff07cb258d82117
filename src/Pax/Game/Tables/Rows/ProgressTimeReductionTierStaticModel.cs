namespace Torvane.Pax.Game;

/// <summary>How much a video shortens a wait of this length. Times in seconds.</summary>
public sealed class ProgressTimeReductionTierStaticModel
{
    public int minTime;
    public int maxTime;
    public int timeReduction;
    public int cooldown;
    public int adsPerProgressLimit;
}
