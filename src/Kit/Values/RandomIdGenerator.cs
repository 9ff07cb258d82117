using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Core.Game.Utils;

public static class RandomIdGenerator
{
    /// <summary>Creates an id from the time and a random number. Callers have to check whether it is in use already.</summary>
    public static string GenerateNewId(World world) =>
        $"ID{world.Clock.UtcNow.ToTimestamp()}-{world.Random.Int(100_000, int.MaxValue)}";
}
