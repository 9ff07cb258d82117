using Pax.Engine;

namespace Pax.Gallery;

internal static class Patience
{
    private const int MostFrames = 3000, QuickFrames = 1000;

    /// <summary>Lives on until it is so. False when that never happens: a game with a fault may not even begin.</summary>
    public static bool PlayUntil(this World world, Func<bool> isSo)
    {
        for (var frame = 0; frame < MostFrames; frame++)
        {
            if (isSo()) return true;
            if (frame > QuickFrames) Thread.Sleep(1); // Another thread may be late.
            world.CatchUp();
            world.Step(0.02f);
        }
        return false;
    }
}
