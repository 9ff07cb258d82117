using Pax.Engine;

namespace Pax.Gallery;

internal static class Patience
{
    private const int MostFrames = 3000, FramesWithoutSleep = 1000;

    /// <summary>Runs the world until a condition is true. Returns false if it still isn't after 60 seconds of game time.</summary>
    public static bool PlayUntil(this World world, Func<bool> condition)
    {
        for (var frame = 0; frame < MostFrames; frame++)
        {
            if (condition()) return true;
            if (frame > FramesWithoutSleep) Thread.Sleep(1); // The world may wait for another thread.
            world.CatchUp();
            world.Step(0.02f);
        }
        return false;
    }
}
