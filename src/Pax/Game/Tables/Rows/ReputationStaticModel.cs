namespace Torvane.Pax.Game;

/// <summary>What each reputation asks for and brings, by level from 0.</summary>
public sealed class ReputationStaticModel
{
    public string id = "";

    /// <summary>In all, not since the last level.</summary>
    public int[] starsRequired = [];
    public int[] points = [];
    public float[] baseSalary = [];
    public int[] maximumDailyRescues = [];
}
