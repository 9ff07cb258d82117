using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine.Canvas;

/// <summary>A window of 540 by 960 with one canvas, so that a unit is a pixel.</summary>
internal static class Stage
{
    public static SceneObject Open(this World world)
    {
        SceneObject? canvas = null;
        world.Scenes.Add("Stage", scene => canvas = scene.AddChild("Canvas").Add<Pax.Engine.Canvas>().Object);
        world.Scenes.Load("Stage");
        return canvas!;
    }

    /// <summary>A new area at a place measured from its parent's lower left corner.</summary>
    public static SceneObject Put(this SceneObject parent, string name, Rect place)
    {
        var thing = parent.AddChild(name);
        thing.Add<Area>(area =>
        {
            area.AnchorMin = area.AnchorMax = area.Pivot = Vector2.Zero;
            area.AnchoredPosition = place.Min;
            area.SizeDelta = place.Size;
        });
        return thing;
    }
}
