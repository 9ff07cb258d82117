using Pax.Engine;

namespace Torvane.Pax.Utils;

public static class RandomUtils
{
    /// <summary>An index as likely as its weight is large. When all weights are 0 it is the last one.</summary>
    public static int GetRandomIndexUsingWeightArray(IEnumerable<int> weights, RandomSource random)
    {
        int[] all = [.. weights];
        var drawn = random.Int(0, all.Sum()) + 1;
        for (var i = 0; i < all.Length; i++)
            if ((drawn -= all[i]) <= 0) return i;
        return all.Length - 1;
    }
}
