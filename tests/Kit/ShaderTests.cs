/*
 * Checks how values get from components to shaders and how cameras use materials and bitmaps.
 * SceneTest supplies the World and the Scene. A test adds components, lets the world play for some
 * seconds and reads what has arrived: the shared values in World.Shaders, a material's own values,
 * the painter's batches or the list of cameras on the stage.
 */
using System.Numerics;
using Pax.Engine;
using Torvane.Core;
using Torvane.Kit.Example;
using Torvane.Oro.Game.Utils;

namespace Pax.Tests.Kit;

/// <summary>The values that shaders receive, and what cameras and pictures draw through them.</summary>
public sealed class ShaderTests : SceneTest
{
    [Fact]
    public void All_shaders_receive_the_time_of_day_and_the_planes_of_a_mask()
    {
        var day = Scene.Add<SetDayCycleTime>();
        // Rotations are angles in degrees that turn an upward normal. 90 around Z turns (0, 1, 0)
        // into (-1, 0, 0), and 90 around X turns it into (0, 0, 1). Plane 1 is left unset and
        // keeps pointing up.
        Scene.Add(new SetMaskPlanes { Plane2Position = new Vector3(1, 2, 3), Plane2Rotation = new Vector3(0, 0, 90), Plane4Rotation = new Vector3(90, 0, 0) });
        World.Play(25);
        Assert.Equal(0.5f, World.Shaders.Values["_CyclePosition"].X, 0.001f);
        Assert.Equal(new Vector4(1, 2, 3, 0), World.Shaders.Values["_Plane2Position"]);
        foreach (var (plane, normal) in new[] { (1, Vector3.UnitY), (2, -Vector3.UnitX), (4, Vector3.UnitZ) })
            Assert.Equal(0, Vector4.Distance(new Vector4(normal, 0), World.Shaders.Values[$"_Plane{plane}Normal"]), 0.001f);

        // After a week, a float could no longer hold the difference between two frames.
        day.OnFrame(7 * 24 * 3600);
        // The expected values fit a cycle of 10 seconds: 25 seconds are 2.5 cycles, and 25 +
        // 604800 + 2 = 604827 seconds are 60482.7. At that size neighbouring floats are 0.0625
        // apart, so adding 0.02 to a float would change nothing and the result would stay at 0.5.
        for (var frame = 0; frame < 100; frame++) day.OnFrame(0.02f);
        Assert.Equal(0.7f, day.DayProgress, 0.001f);

        // Without animation the position set by hand must survive the next three seconds of play.
        day.IsAnimated = false;
        day.SetDayCycle(0.1f);
        World.Play(3);
        Assert.Equal(0.1f, World.Shaders.Values["_CyclePosition"].X);
    }

    [Fact]
    public void Pictures_with_the_same_shader_keep_their_own_values()
    {
        Scene.Add<Canvas>();
        var wind = new ClipSet(new Clip("Wind") { Moves = (flag, share) => flag.Get<AnimatableUIMaterialProperty>()!.Value = share });
        var moved = Add("paw");
        var still = Add("paw");
        // The trophy gives up its own material for that of the second paw, so three pictures use
        // two materials.
        Add("trophy").Material = still.Material;
        moved.Object.Add<AnimatableUIMaterialProperty>(wave => wave.PropertyName = "_Wave");
        moved.Object.Add<Animator>(animator => animator.Clips = wind);
        World.Play(2);
        Assert.Equal(1, moved.Material!.Values["_Wave"].X);
        Assert.Empty(still.Material!.Values);

        // Pictures with the same material are drawn one by one, since each has its own place in the texture.
        Assert.Equal([moved.Material, still.Material, still.Material], World.Painter.Paint().Batches.Select(batch => batch.Material));

        Picture Add(string image) => Scene.AddChild("Flag").Add(new Picture { Image = image, Material = World.Shaders.Make("wave") });
    }

    [Fact]
    public void A_missing_shader_is_logged_once_even_without_a_window()
    {
        for (var i = 0; i < 2; i++) Assert.Null(World.Shaders.Make("no-such-thing").Text);
        Assert.Contains("no-such-thing", Assert.Single(Errors));
    }

    [Fact]
    public void A_camera_draws_through_a_material_as_long_as_its_image_effect_is_enabled()
    {
        var camera = Scene.Add<Camera>();
        var effect = Scene.Add(new CameraImageEffect { EffectMaterial = World.Shaders.Make("dusk") });
        Assert.Same(effect.EffectMaterial, camera.Effect);
        // The effect has to leave the camera at once, as no frame is played before the check.
        effect.Enabled = false;
        Assert.Null(camera.Effect);
    }

    /// <summary>
    /// Halves are rounded to the even number: 1081 / 2 = 540.5 becomes 540, and 1083 / 2 = 541.5
    /// becomes 542. Cutting off the fraction would give 541 for the second.
    /// </summary>
    [Theory]
    [InlineData(1081, 540)]
    [InlineData(1083, 542)]
    public void The_size_of_a_snapshot_is_a_fraction_of_the_windows_size_when_the_camera_was_created(int window, int photo)
    {
        World.Screen.Width = window;
        World.Screen.Height = 960;
        var camera = Scene.AddChild("Photographer").Add<Camera>();
        var snapshot = camera.Object.Add(new SnapshotCamera { ResolutionDownsampling = 2 });
        // The bitmap exists by now, so the narrower window must change neither its size nor the
        // camera's aspect.
        World.Screen.Width = 300;
        Assert.Equal((photo, 480), (snapshot.TargetTexture.Width, snapshot.TargetTexture.Height));
        Assert.Equal(photo / 480f, camera.Aspect);

        // This camera was created before the other one, but the window shows only cameras that don't draw into a bitmap.
        Assert.Same(Scene.AddChild("Camera").Add<Camera>(), World.MainCamera);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_snapshot_ends_after_its_exposure_time_and_is_drawn_even_if_that_time_is_0(float exposure)
    {
        var camera = Scene.AddChild("Photographer").Add<Camera>();
        var snapshot = camera.Object.Add(new SnapshotCamera { ExposureTime = exposure });
        World.Stage.Cameras.Clear(); // as the window does once it has drawn
        snapshot.TakeSnapshot();
        // This stops at nine tenths of the exposure, when the camera must still be live. The next
        // 0.2 seconds pass the end: 0.9 + 0.2 = 1.1 for an exposure of 1.
        World.Play(exposure * 0.9);
        Assert.True(camera.IsLive);
        World.Play(0.2);
        Assert.Equal((false, false), (snapshot.IsOpen, camera.IsLive));
        Assert.Same(camera, Assert.Single(World.Stage.Cameras));
    }
}
