using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.UI.Utils;

namespace Pax.Tests.Ui;

public sealed class BackgroundTests : SceneTest
{
    [Theory]
    [InlineData(1, false, 1.25, 1)]
    [InlineData(0, false, 1, 0.8)]
    [InlineData(1, true, 1.25, 1)]
    public void A_background_of_tiles_fits_any_window_and_scrolls(float match, bool isRaw, float across, float up)
    {
        (World.Screen.Width, World.Screen.Height) = (2400, 1080);
        Scene.Add<Canvas>(canvas => canvas.Match = match);
        var thing = Scene.AddChild("background");
        thing.Add<Picture>();
        var background = thing.Add(isRaw ? new TileableRawImage() : new BackgroundParallax());
        background.OffsetSpeed = new Vector2(0.1f, 0);
        background.Initialize();
        background.Tick(12);
        Assert.Equal(new Vector2(across, up), background.Tiling);
        Assert.Equal(0.2, background.Offset.X, 0.0001);
    }
}
