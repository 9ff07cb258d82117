using System.Numerics;
using Pax.Engine;
using Torvane.Core;
using Torvane.Kit.Example;
using Torvane.Oro.Game.Utils;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>Entries for shaders of pictures and of the camera, and for a photo that a camera of the game takes.</summary>
[Entries]
public static class ShaderEntries
{
    private static readonly ClipSet s_wind = new(new Clip("Wind", 2)
    {
        Loops = true,
        Moves = static (flag, share) => flag.Get<AnimatableUIMaterialProperty>()?.Value = share,
    });

    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["dusk"] = ShowDusk,
        ["mask"] = world => Show(world, "mask", "portrait_lawyer_01", picture => picture.Add(new SetMaskPlanes
        {
            Plane1Position = new Vector3(0.5f, 0, 0), Plane1Rotation = new Vector3(0, 0, 45),
            Plane2Position = new Vector3(0.5f, 0, 0), Plane2Rotation = new Vector3(0, 0, -45),
            Plane3Position = new Vector3(0.5f, 1, 0), Plane3Rotation = new Vector3(0, 0, 135),
            Plane4Position = new Vector3(0.5f, 1, 0), Plane4Rotation = new Vector3(0, 0, -135),
        })),
        ["wave"] = world => Show(world, "wave", "trophy", picture =>
        {
            picture.Add<AnimatableUIMaterialProperty>(wave => wave.PropertyName = "_Wave");
            picture.Add<Animator>(animator => animator.Clips = s_wind);
        }),
        ["photo"] = ShowPhoto,
    };

    /// <summary>Shows the city at night. The sun rises after 2.5 seconds and sets after 7.5 seconds.</summary>
    private static void ShowDusk(World world)
    {
        CityEntries.ShowCity(world, 1);
        var camera = world.MainCamera!.Object;
        camera.Add(new CameraImageEffect { EffectMaterial = world.Shaders.Make("dusk") });
        camera.Add<SetDayCycleTime>();
    }

    private static void Show(World world, string shader, string image, Action<SceneObject> fill) => world.Scenes.Load("Shader", scene =>
    {
        scene.AddPaper();
        var picture = scene.AddChild("Picture");
        picture.Add<Area>().SizeDelta = new Vector2(400);
        picture.Add(new Picture { Image = image, Material = world.Shaders.Make(shader) });
        fill(picture);
    });

    /// <summary>Shows three dogs that move, and a photo of them that doesn't.</summary>
    private static void ShowPhoto(World world) => CityEntries.Stage(world, 6, scene =>
    {
        for (var i = 0; i < 3; i++)
            scene.AddChild("Dog", new Vector3(i - 1, 0, 0), 200).Add(new Figure(Pets.Of(PetKind.Dog, i)) { Animation = "happy" });
        var canvas = scene.AddChild("Canvas").Add<Canvas>().Object;
        // The photo depends on the size of the window, which is known only after this frame.
        world.Loop.Post(() =>
        {
            var camera = scene.AddChild("Photographer", new Vector3(0, 0.4f, 10)).Add(new Camera { FieldOfView = 8 }).Object.Add<SnapshotCamera>();
            var photo = canvas.AddChild("Photo").Add<Area>();
            photo.SizeDelta = new Vector2(camera.TargetTexture.Width, camera.TargetTexture.Height) * (240f / camera.TargetTexture.Height);
            photo.AnchoredPosition = new Vector2(0, 200);
            photo.Object.Add(new Picture { Bitmap = camera.TargetTexture, Shade = new Shade("card", 20, 12, 0) });
            camera.TakeSnapshot();
        });
    });
}
