using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class CameraTests : SceneTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_point_and_its_pixel_find_each_other_even_when_nothing_is_shown(bool isOrthographic)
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
    public void When_the_main_camera_goes_the_next_one_takes_its_place()
    {
        var first = Scene.AddChild("first").Add<Camera>();
        var second = Scene.AddChild("second").Add<Camera>();
        Assert.Same(first, World.MainCamera);
        first.Object.Destroy();
        Assert.Same(second, World.MainCamera);
        second.Object.Destroy();
        Assert.Null(World.MainCamera);
    }
}
