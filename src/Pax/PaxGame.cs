using Pax.Engine;

namespace Torvane;

/// <summary>Where the game begins, with or without a window.</summary>
public static class PaxGame
{
    /// <summary>Tells the world which scenes and templates there are; none is built yet.</summary>
    public static void Register(World world) { }

    /// <summary>Opens the first scene.</summary>
    public static void Start(World world) => Register(world);
}
