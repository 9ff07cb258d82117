using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class CameraTests : SceneTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_disabled_camera_still_converts_points_to_pixels_and_back(bool isOrthographic)
    {
        var camera = Scene.AddChild("Camera").Add(new Camera { IsOrthographic = isOrthographic, Enabled = false });
        camera.Object.Position = new Vector3(5, 20, 30);
        camera.Object.LocalRotation = Quaternion.CreateFromYawPitchRoll(0.3f, -0.6f, 0);
        World.Screen.Width = 800;
        World.Screen.Height = 400;
        var point = camera.Object.ToWorld(new Vector3(2, 1, -25));

        var seen = camera.WorldToScreen(point);
        Assert.Equal(25, seen.Z, 0.001);
        Assert.True(seen is { X: > 400, Y: > 200 });
        var ray = camera.ScreenRay(new Vector2(seen.X, seen.Y));
        Assert.Equal(0, Vector3.Cross(point - ray.Origin, ray.Direction).Length(), 0.001);
    }

    [Fact]
    public void Another_camera_becomes_the_main_camera_when_the_main_camera_is_destroyed()
    {
        var first = Scene.AddChild("first").Add<Camera>();
        var second = Scene.AddChild("second").Add<Camera>();
        Assert.Same(first, World.MainCamera);
        first.Object.Destroy();
        Assert.Same(second, World.MainCamera);
        second.Object.Destroy();
        Assert.Null(World.MainCamera);
    }

    [Fact]
    public void The_only_camera_is_the_main_camera_except_while_it_draws_into_a_bitmap()
    {
        var camera = Scene.AddChild("Camera").Add<Camera>();
        camera.Target = new Bitmap(1, 1);
        Assert.Null(World.MainCamera);
        camera.Target = null;
        Assert.Same(camera, World.MainCamera);
    }
}
