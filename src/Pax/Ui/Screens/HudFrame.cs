using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// Keeps the buttons over the city at the window's edges. Tall: left and right, and the bar across the foot. Wide: one column
/// at the left, and the bar as a tray in the middle.
/// </summary>
public sealed class HudFrame : FollowsWindow
{
    private const float BarHeight = 94, Column = 60, Top = 112, BelowCorner = 134;

    public required Arrangement Left { get; init; }
    public required Arrangement Right { get; init; }
    public required Component[] RightButtons { get; init; }
    public required Component Corner { get; init; }

    /// <summary>The button beside the corner that opens <see cref="Side"/>.</summary>
    public required Component More { get; init; }

    /// <summary>Buttons that players seldom need: hidden until they ask for them.</summary>
    public required Arrangement Side { get; init; }
    public required Arrangement Bar { get; init; }

    /// <summary>What runs just now: over the bar, and beside a column that reaches down to it.</summary>
    public required Component Running { get; init; }

    protected override void Arrange()
    {
        Left.Gap(IsWide ? 17 : 28).Fit().Size(Column, 0).At(Vector2.UnitY, Vector2.UnitY, 12, IsWide ? -105 : -Top);
        Right.Gap(28).Fit().Size(Column, 0).At(Vector2.One, Vector2.One, -12, -BelowCorner);
        foreach (var button in RightButtons) button.Object.SetParent((IsWide ? Left : Right).Object, keepWorldPose: false);

        var corner = IsWide ? Vector2.UnitX : Vector2.One;
        Corner.At(corner, corner, IsWide ? -Theme.DockEdge : -12, IsWide ? 30 : -10);
        More.At(corner, corner, IsWide ? -Theme.DockEdge - 60 : -12, IsWide ? 30 : -66);
        Side.Fit().Size(Column + 34, 0).At(corner, corner, IsWide ? -Theme.DockEdge - 120 : -80, IsWide ? 20 : -Top);

        Running.At(Vector2.Zero, Vector2.Zero, IsWide ? Column + 24 : 12, 106);
        Bar.Size(IsWide ? Theme.DockWidth : 0, BarHeight).At(Points.Foot, Points.Foot);
        if (!IsWide)
        {
            Bar.Object.Area!.AnchorMin = Vector2.Zero;
            Bar.Object.Area.AnchorMax = Vector2.UnitX;
        }
        var aside = IsWide ? -8 : -30; // A long word at the end of the tray stays clear of its edge.
        Bar.Object.Children[0].Area!.Fill(aside, -40, aside);
    }
}

/// <summary>
/// Keeps the counters at the upper left, with room for the player's picture: in two lines, or in one where that doesn't reach below a
/// docked menu.
/// </summary>
public sealed class HeaderFrame : FollowsWindow
{
    /// <summary>Width to height.</summary>
    private const float LeastForOneLine = 1.74f;

    public required Component Player { get; init; }
    public required Arrangement Counters { get; init; }

    internal static bool IsOneLine(Screen screen) => screen.Width > LeastForOneLine * screen.Height;

    protected override void Arrange()
    {
        Player.At(Vector2.UnitY, Vector2.UnitY, 12, -10);
        var isOneLine = IsOneLine(World.Screen);
        Counters.Flow = isOneLine ? Flow.Row : Flow.Column;
        Counters.Gap(isOneLine ? 20 : 9).Fit().Size(390, 34)
            .At(Vector2.UnitY, Vector2.UnitY, 92, -12);
    }
}
