using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Core.Game.Utils;

public static class RandomIdGenerator
{
    /// <summary>Ids of the same second differ by chance only, so who stores things asks again while an id is taken.</summary>
    public static string GenerateNewId(World world) =>
        $"ID{world.Clock.UtcNow.ToTimestamp()}-{world.Random.Int(100_000, int.MaxValue)}";
}
