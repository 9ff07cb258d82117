using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>The world alone: the cast and its poses.</summary>
[Entries]
public static class CityEntries
{
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["cast"] = world => Stage(world, 16, ShowCast),
        ["city"] = world => ShowCity(world, 1),
        ["crowd"] = ShowCrowd,
        ["city-far"] = world => ShowCity(world, 1.49f),
        ["city-near"] = world => ShowCity(world, 0.51f),
        ["city-built"] = world => ShowCity(world, 1.3f, zone => zone.Show(ZoneState.Built)),
    };

    /// <summary>A plain floor under the light and the camera of the city, about so many metres wide.</summary>
    private static void Stage(World world, float width, Action<SceneObject> fill)
    {
        world.Scenes.Add("Stage", scene =>
        {
            var camera = scene.AddChild("Camera").Add<Camera>().Object;
            camera.LocalRotation = Quaternion.CreateFromYawPitchRoll(0, float.DegreesToRadians(-46), 0);
            camera.Position = -camera.Forward * width * 1.25f;
            scene.AddChild("Floor").Add(new Model(Sculptor.Make(floor => floor.Floor(-20, -20, 40, 40, 0, Color.Hex("FFE3B4")))));
            fill(scene);
        });
        world.Scenes.Load("Stage");
    }

    /// <summary>The first view, from nearer or farther, with each zone as it is at the start or as asked for.</summary>
    private static void ShowCity(World world, float distance, Action<CityZone>? show = null)
    {
        CityScene.Register(world);
        var city = world.Scenes.Load(CityScene.Name)!;
        if (show is not null) city.GetAllBelow<CityZone>().ForEach(show);
        world.Scenes.Add("View", scene => CityCamera.Make(scene));
        var camera = world.Scenes.Load("View")!.GetBelow<Camera>()!.Object;
        camera.Position += camera.Forward * 47 * (1 - distance);
    }

    /// <summary>Three hundred people and pets in a full practice: what the budget of drawing is measured with.</summary>
    private static void ShowCrowd(World world)
    {
        ShowCity(world, 1, zone => zone.Show(ZoneState.Built, 3));
        var chance = new Random(3);
        world.Scenes.Add("Crowd", scene =>
        {
            for (var i = 0; i < 300; i++)
            {
                Vector3 Somewhere() => new(15 + 14 * chance.NextSingle(), 0.03f, 8 + 17 * chance.NextSingle());
                var person = scene.AddChild($"Person{i}");
                person.LocalPosition = Somewhere();
                person.Add(new Figure(i % 4 == 3 ? Pets.Of((PetKind)(i % 3), i) : People.Of((Role)(i % 12 < 8 ? 0 : i % 12 - 7), i)) { Offset = i });
                person.Add(new Stroller { Way = [Somewhere(), Somewhere(), Somewhere()] });
            }
        });
        world.Scenes.Load("Crowd");
    }

    private static void ShowCast(SceneObject scene)
    {
        var x = -6f;
        foreach (var role in Enum.GetValues<Role>()) Put(scene, role.ToString(), x += 1, -4.4f, 200, People.Of(role, (int)role));
        x = -6;
        foreach (var pose in Poses.OfPeople) Put(scene, pose, x += 1, -2, 200, People.Of((Role)((int)(x + 6) % 4), (int)(x + 9))).Animation = pose;
        for (var i = 0; i < 12; i++) Put(scene, $"Client{i}", -5 + i, 0.4f, 180, People.Of(Role.Client, i));
        for (var i = 0; i < 12; i++) Put(scene, $"Pet{i}", -5 + i, 2.4f, 215, Pets.Of((PetKind)(i / 3), i));
        x = -6;
        foreach (var pose in Poses.OfPets) Put(scene, pose, x += 2, 4.2f, 215, Pets.Of(PetKind.Dog, (int)x + 7)).Animation = pose;
    }

    private static Figure Put(SceneObject scene, string name, float x, float z, float turn, Body body)
    {
        var place = scene.AddChild(name);
        place.LocalPosition = new Vector3(x, 0, z);
        place.Turn(turn);
        return (Figure)place.Add(new Figure(body) { Offset = x * 0.37f });
    }
}
