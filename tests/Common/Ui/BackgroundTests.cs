using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.UI.Utils;
using Torvane.UI;

namespace Pax.Tests.Ui;

public sealed class BackgroundTests : SceneTest
{
    [Theory]
    [InlineData(1, false, 1.25, 1)]
    [InlineData(0, false, 1, 0.8)]
    [InlineData(1, true, 1.25, 1)]
    public void A_background_of_repeated_pictures_fits_the_window_and_moves(float match, bool isRaw, float across, float up)
    {
        World.Screen.Width = 2400;
        World.Screen.Height = 1080;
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

    [Theory]
    [InlineData(1280, 800)]
    [InlineData(700, 960)]
    public void Paw_prints_on_a_background_are_not_stretched_when_the_window_is_resized(int width, int height)
    {
        World.Screen.Width = 540;
        World.Screen.Height = 960;
        Scene.Add<iPadCanvasScaler>();
        var menu = Scene.AddChild("menu");
        menu.Add<Canvas>();
        var paws = new Layout(menu).Paws(Color.White).Size(300, 70);
        World.Play(1);
        var before = paws.TileSize;
        World.Screen.Width = width;
        World.Screen.Height = height;
        World.Play(1);
        Assert.Equal(108, before.X, 0.1);
        Assert.Equal(before.X, before.Y, 0.1);
        Assert.NotEqual(before.X, paws.TileSize.X);
        Assert.Equal(paws.TileSize.X, paws.TileSize.Y, 0.1);
    }
}
