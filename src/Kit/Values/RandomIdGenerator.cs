using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Core.Game.Utils;

public static class RandomIdGenerator
{
    /// <summary>
    /// Creates an id from the time and a random number. Two ids of the same second may be equal, so callers have to check whether the id is in use.
    /// </summary>
    public static string GenerateNewId(World world) =>
        $"ID{world.Clock.UtcNow.ToTimestamp()}-{world.Random.Int(100_000, int.MaxValue)}";
}
