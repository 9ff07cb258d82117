using System.Numerics;
using Pax.Engine;

namespace Pax.Gallery;

/// <summary>Finds pictures that cover the whole window but let clicks through, so that the player could open rooms that he can't see.</summary>
internal static class Backgrounds
{
    /// <summary>Points to click on, as shares of the window's size.</summary>
    private static readonly Vector2[] s_points = [new(0.02f), new(0.98f, 0.02f), new(0.5f), new(0.02f, 0.98f), new(0.98f)];

    /// <summary>Logs a warning for each picture that covers the window of this world and lets clicks through.</summary>
    public static void Check(World world)
    {
        var window = new Rect(Vector2.Zero, world.Screen.Size);
        if (s_points.All(point => world.Pointer.ElementsAt(point * window.Size).Count > 0)) return;
        foreach (var picture in world.Scenes.FindAll<Picture>().Where(picture => IsVisible(picture) && Covers(picture, window)))
            world.Log.Warning($"The picture {picture.Object.Path} covers the whole window, but lets clicks through to the city");
    }

    private static bool IsVisible(Picture picture)
    {
        var alpha = picture.Enabled && picture.Image != "" ? picture.Color.A : 0;
        for (var owner = picture.Object; owner is not null; owner = owner.Parent) alpha *= owner.Get<Group>()?.Alpha ?? 1;
        return alpha > 0.1f;
    }

    private static bool Covers(Picture picture, Rect window)
    {
        if (picture.Object.GetAbove<Canvas>() is not { Root.IsInWorld: false }) return false;
        var place = Rect.Around([.. picture.Object.Area!.WorldCorners().Select(corner => corner.AsVector2())]);
        return place.Contains(window.Min) && place.Contains(window.Max);
    }
}
