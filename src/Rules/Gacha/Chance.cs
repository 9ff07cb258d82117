namespace torvane.gacha;

internal static class Chance
{
    /// <summary>A number from 0 up to, not including, the limit; 0 when there is no room for one.</summary>
    public static int Below(this Random random, int limit) => limit > 0 ? random.Next(limit) : 0;
    public static long Below(this Random random, long limit) =>
        limit <= int.MaxValue ? random.Below((int)limit) : random.NextInt64(limit);
}
