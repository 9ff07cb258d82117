using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Where a part stands and how much room it wants, said in one word behind it.</summary>
public static class Areas
{
    public static T Need<T>(this SceneObject thing) where T : Component, new() => thing.Get<T>() ?? thing.Add<T>();

    /// <summary>Takes the whole of what is around it, less these margins.</summary>
    public static Area Fill(this Area area, float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        (area.AnchorMin, area.AnchorMax) = (Vector2.Zero, Vector2.One);
        area.SizeDelta = new Vector2(-left - right, -bottom - top);
        area.AnchoredPosition = new Vector2(left - right, bottom - top) / 2;
        return area;
    }
}
