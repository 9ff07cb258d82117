namespace torvane.gacha;

internal static class Chance
{
    /// <summary>Returns a random number from 0 to below the limit, or 0 if the limit isn't above 0.</summary>
    public static int Below(this Random random, int limit) => limit > 0 ? random.Next(limit) : 0;
    public static long Below(this Random random, long limit) =>
        limit <= int.MaxValue ? random.Below((int)limit) : random.NextInt64(limit);
}
