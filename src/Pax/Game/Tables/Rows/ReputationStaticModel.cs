namespace Torvane.Pax.Game;

/// <summary>What each reputation level requires and what it brings. The index in all lists is the level, counted from 0.</summary>
public sealed class ReputationStaticModel
{
    public string id = "";

    /// <summary>Total number of stars that each level requires, counted from the start of the game.</summary>
    public int[] starsRequired = [];
    public int[] points = [];
    public float[] baseSalary = [];
    public int[] maximumDailyRescues = [];
}
