using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// Keeps what lies over the city at the window's edges. Tall: counters in two lines, buttons left and right, the bar across
/// the foot. Wide: one line, one column at the left, and the bar as a tray in the middle of what a docked menu leaves free.
/// </summary>
public sealed class HudFrame : FollowsWindow
{
    private const float BarHeight = 94, Column = 60, Top = 112;
    private static readonly Vector2 s_upperLeft = Vector2.UnitY, s_upperRight = Vector2.One;

    public required Component Player { get; init; }
    public required Arrangement Counters { get; init; }
    public required Arrangement Left { get; init; }
    public required Arrangement Right { get; init; }
    public required Component[] RightButtons { get; init; }
    public required Component Corner { get; init; }

    /// <summary>Beside the corner, when it is asked for.</summary>
    public required Arrangement Side { get; init; }
    public required Arrangement Bar { get; init; }

    protected override void Arrange()
    {
        Player.At(s_upperLeft, s_upperLeft, 12, -10);
        Counters.Flow = IsWide ? Flow.Row : Flow.Column;
        Counters.Gap(IsWide ? 20 : 9).Fit().Size(390, 34).At(s_upperLeft, s_upperLeft, Player.Object.ActiveSelf ? 92 : 20, -12);
        Left.Gap(IsWide ? 18 : 28).Fit().Size(Column, 0).At(s_upperLeft, s_upperLeft, 12, IsWide ? -100 : -Top);
        Right.Gap(28).Fit().Size(Column, 0).At(s_upperRight, s_upperRight, -12, -Top);
        foreach (var button in RightButtons) button.Object.SetParent((IsWide ? Left : Right).Object, keepWorldPose: false);

        var corner = IsWide ? Vector2.UnitX : s_upperRight;
        Corner.At(corner, corner, IsWide ? -Theme.DockEdge : -12, IsWide ? 30 : -10);
        Side.Fit().Size(Column + 24, 0).At(corner, corner, -80, IsWide ? 20 : -10);
        ArrangeBar();
    }

    private void ArrangeBar()
    {
        Bar.Object.ActiveSelf = Bar.Object.Children.Any(child => child.ActiveSelf && child.Get<ButtonBase>() is not null);
        Bar.Size(IsWide ? Theme.DockWidth : 0, BarHeight)
            .At(Points.Foot, Points.Foot, IsWide ? (Column - Theme.DockWidth) / 2 : 0);
        if (!IsWide) (Bar.Object.Area!.AnchorMin, Bar.Object.Area.AnchorMax) = (Vector2.Zero, Vector2.UnitX);
        var aside = IsWide ? 0 : -30;
        Bar.Object.Children[0].Area!.Fill(aside, -40, aside);
    }
}
