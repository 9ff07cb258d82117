using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Where something can stand in what is around it: points from 0 to 1, y up.</summary>
public static class Points
{
    public static readonly Vector2 Middle = new(0.5f), Left = new(0, 0.5f), Right = new(1, 0.5f), Foot = new(0.5f, 0);
}

/// <summary>How much room a part wants and where it stands, said behind it in one word.</summary>
public static class Areas
{
    public static T Need<T>(this SceneObject thing) where T : Component, new() => thing.Get<T>() ?? thing.Add<T>();

    public static T Size<T>(this T part, float width, float height) where T : Component
    {
        part.Object.Need<Preferred>().Size = part.Object.Need<Area>().SizeDelta = new Vector2(width, height);
        return part;
    }

    public static T Wide<T>(this T part, float width) where T : Component
    {
        var preferred = part.Object.Need<Preferred>();
        preferred.Size = preferred.Size with { X = width };
        return part;
    }

    public static T High<T>(this T part, float height) where T : Component
    {
        var preferred = part.Object.Need<Preferred>();
        preferred.Size = preferred.Size with { Y = height };
        return part;
    }

    /// <summary>Keeps room for two lines, so that nothing below moves when the text changes.</summary>
    public static Label TwoLines(this Label text) => text.High(MathF.Ceiling(2 * text.Size * text.LineHeight));

    /// <summary>Takes that share of the room which is left over, or missing.</summary>
    public static T Share<T>(this T part, float share = 1) where T : Component
    {
        part.Object.Need<Preferred>().Share = share;
        return part;
    }

    /// <summary>
    /// Takes the part out of the arrangement around it, and puts its point `own` at `point` of what is around it, x and y away from
    /// there. Points go from 0 to 1.
    /// </summary>
    public static T At<T>(this T part, Vector2 point, Vector2 own, float x = 0, float y = 0) where T : Component
    {
        part.Object.Need<Preferred>().IsIgnored = true;
        var area = part.Object.Need<Area>();
        area.AnchorMin = point;
        area.AnchorMax = point;
        area.Pivot = own;
        area.AnchoredPosition = new Vector2(x, y);
        return part;
    }

    /// <summary>Fills what is around it, less these margins, free of any arrangement.</summary>
    public static T Fill<T>(this T part, float left = 0, float bottom = 0, float right = 0, float top = 0) where T : Component
    {
        part.Object.Need<Preferred>().IsIgnored = true;
        var area = part.Object.Need<Area>();
        area.Stretch();
        area.OffsetMin = new Vector2(left, bottom);
        area.OffsetMax = new Vector2(-right, -top);
        return part;
    }

    public static T Inset<T>(this T part, float margin) where T : Component => part.Fill(margin, margin, margin, margin);

    public static Arrangement Gap(this Arrangement parts, float gap)
    {
        parts.Gap = gap;
        return parts;
    }

    /// <summary>As long as its content.</summary>
    public static Arrangement Fit(this Arrangement parts)
    {
        parts.FitsContent = true;
        return parts;
    }

    /// <summary>Never lower than it was while it is seen.</summary>
    public static Arrangement Steady(this Arrangement parts)
    {
        parts.KeepsHeight = true;
        return parts;
    }

    public static Arrangement Pad(this Arrangement parts, float left, float bottom, float right, float top)
    {
        parts.Padding = new Vector4(left, bottom, right, top);
        return parts;
    }
}
