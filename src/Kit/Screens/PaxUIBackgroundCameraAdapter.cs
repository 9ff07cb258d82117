using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Keeps a background picture square, with sides as long as the longer side of the window. So it always covers the window and is never distorted.
/// </summary>
public sealed class PaxUIBackgroundCameraAdapter : FollowsWindow
{
    public void AdjustBackgroundToCamera()
    {
        var window = Object.GetAbove<UISystem>()!.Object.Area!.Rect;
        var side = Math.Max(window.Width, window.Height);
        this.Size(side, side).At(Points.Middle, Points.Middle);
    }

    protected override void Arrange() => AdjustBackgroundToCamera();
}
