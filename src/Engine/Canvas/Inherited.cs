using System.Numerics;

namespace Pax.Engine;

/// <summary>What an area gets from all that lies above it: its place, how clear it is, where it is cut.</summary>
internal readonly record struct Inherited(Matrix3x2 ToPixels, float Alpha, Rect? Clip, bool CatchesPointer)
{
    public static readonly Inherited Nothing = new(Matrix3x2.Identity, 1, null, true);

    /// <summary>The same for an area below, with its own groups and edges.</summary>
    public Inherited Enter(Area area) => Enter(area, area.ToParent * ToPixels);

    public Inherited Enter(Area area, in Matrix3x2 toPixels)
    {
        var alpha = Alpha;
        var clip = Clip;
        var catches = CatchesPointer;
        foreach (var component in area.Object.ComponentSpan)
            if (component is Group { IsLive: true } group)
            {
                alpha = alpha * group.Alpha;
                catches = catches && group.CatchesPointer;
            }
        if (area.Clips)
        {
            var edges = new Rect(area.Box.Min - area.ClipRoom, area.Box.Size + 2 * area.ClipRoom).Through(toPixels);
            clip = clip?.Within(edges) ?? edges;
        }
        return new Inherited(toPixels, alpha, clip, catches);
    }
}
