using Pax.Engine;

namespace Torvane.Pax.Utils;

public static class RandomUtils
{
    /// <summary>
    /// Draws an index. An index with weight 2 is twice as likely as one with weight 1. If all weights are 0, returns the last index.
    /// </summary>
    public static int GetRandomIndexUsingWeightArray(IEnumerable<int> weights, RandomSource random)
    {
        int[] all = [.. weights];
        var remaining = random.Int(0, all.Sum()) + 1;
        for (var i = 0; i < all.Length; i++)
        {
            remaining -= all[i];
            if (remaining <= 0) return i;
        }
        return all.Length - 1;
    }
}
