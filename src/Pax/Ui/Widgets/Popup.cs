using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

public enum PopupPlace
{
    /// <summary>At the bottom, so that the room it is about stays in sight.</summary>
    BelowRoom,

    /// <summary>In the middle, over the dimmed city.</summary>
    Middle,

    /// <summary>Over the folder that it tells more about, which stays in sight.</summary>
    Detail,

    /// <summary>In the middle of any window: it wants an answer.</summary>
    Question,
}

/// <summary>A case folder with a title tab. In a wide window it docks at the right, and the city stays alive beside it.</summary>
public sealed class Popup : FollowsWindow
{
    /// <summary>Before it, and for the close button after it.</summary>
    private const float RoomBesideTab = 18 + 54;

    public PopupPlace Place { get; set; }

    /// <summary>How much of the upper edge it leaves to the counters, unless it is docked beside them.</summary>
    public float CountersHeight { get; set; } = Theme.CountersHeight;
    public Picture Dim { get; set; } = null!;

    /// <summary>As large as the window; it carries the folder when it comes and goes.</summary>
    public Group Carrier { get; set; } = null!;
    public Arrangement Folder { get; set; } = null!;

    /// <summary>With picture and title. A long one shrinks before it reaches the close button.</summary>
    public Arrangement Tab { get; set; } = null!;
    public Picture Icon { get; set; } = null!;
    public Label Title { get; set; } = null!;

    /// <summary>Beside the city instead of over it.</summary>
    public bool IsDocked => IsWide && Place is not (PopupPlace.Question or PopupPlace.Detail);

    /// <summary>It covers the city, or what lies below it.</summary>
    public bool IsDimming => !IsDocked && Place != PopupPlace.BelowRoom;

    public Tween SlideIn() => Slide(-Theme.PopupSlide, 0, Theme.PopupSeconds).Ease(Ease.BackOutBy(Theme.PopupOvershoot));
    public Tween SlideOut() => Slide(0, -Theme.PopupSlide, Theme.PopupCloseSeconds);

    /// <summary>Ends the folder's animation: it is at its place, visible, and catches the pointer.</summary>
    public void Rest()
    {
        Carrier.Object.Area!.AnchoredPosition = Vector2.Zero;
        Carrier.Object.LocalScale = Vector3.One;
        Carrier.Alpha = 1;
        Carrier.CatchesPointer = true;
    }

    /// <summary>Another page is open. The tabs keep their place: so a folder that stands in the middle keeps its height, too.</summary>
    public void OnPageChanged()
    {
        if (IsDocked) Folder.Steady();
    }

    private Tween Slide(float from, float to, float seconds)
    {
        var area = Carrier.Object.Area!;
        return World.Tweens.FromTo(this, from, y => area.AnchoredPosition = new Vector2(0, y), to, seconds);
    }

    protected override void Arrange()
    {
        Dim.Enabled = IsDimming;
        var above = HeaderFrame.IsOneLine(World.Screen) ? Theme.CountersHeight : CountersHeight;
        // A wide window is low: what the counters take above is given back below.
        var below = IsWide ? 2 * Theme.CountersHeight - above : Theme.CountersHeight;
        var area = Folder.Object.Area!;
        var (point, offset) = IsDocked ? (Vector2.One, new Vector2(-Theme.DockEdge, -Theme.DockEdge - Theme.TabHeight))
            : Place == PopupPlace.Detail && IsWide ? (Points.Right, new Vector2(-Theme.DockEdge, -Theme.TabHeight / 2))
            : Place == PopupPlace.BelowRoom ? (Points.Foot, new Vector2(0, Theme.FolderEdge))
            : (Points.Middle, new Vector2(0, (below - above - Theme.TabHeight) / 2));
        area.AnchorMin = area.AnchorMax = area.Pivot = point;
        area.AnchoredPosition = offset;
        var width = IsDocked || IsWide && Place == PopupPlace.Detail ? Theme.DockWidth : Theme.PopupWidth;
        area.SizeDelta = new Vector2(width, 0);
        Tab.Limit = width - RoomBesideTab;
        var around = IsDocked ? Theme.DockEdge + Theme.FolderEdge : above + below;
        // Standing on the window's foot, what is low in it keeps still by itself.
        Folder.KeepsHeight = IsDocked || Place != PopupPlace.BelowRoom;
        Folder.Limit = Object.Area!.Rect.Height - Theme.TabHeight - around;
    }
}
