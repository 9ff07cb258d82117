using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Keeps a background picture square and as large as the longer side of the window, so that it covers all of it.</summary>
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
