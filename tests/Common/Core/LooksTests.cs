using System.Numerics;
using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Funnel;
using Torvane.SceneFinder;
using Animals = Torvane.Pax.Game.City.Pets;

namespace Pax.Tests.Core;

public sealed class LooksTests : SceneTest
{
    [Theory]
    [InlineData("build_ray", "build_ray")]
    [InlineData("Oro/UI/build_icons/build_ray", "build_ray")]
    [InlineData("Oro/UI/build_icons/nobody_drew_it", null)]
    public void A_picture_is_found_even_if_its_name_contains_a_folder(string name, string? found) =>
        Assert.Equal(found, new AssetManager(World).ProvideResourceByName(name));

    [Fact]
    public void A_person_has_another_material_inside_a_house_than_outside()
    {
        // Two rooms side by side, from x = 0 to 4 and from 4 to 8.
        Room(x: 2);
        Room(x: 6);
        var inside = new Material("Inside", Color.Black);
        var outside = new Material("Outside", Color.White);
        var festive = new Material("Festive", Color.White);
        var worker = Scene.AddChild("Worker", new(30, 0, 0));
        var figure = worker.Add<Figure>();
        worker.Add(new Collider { IsNoticedByVolumes = true });
        var changer = worker.Add(new InteriorMaterialChanger { InsideMaterial = inside, OutsideMaterial = outside });

        foreach (var (x, isInside) in new[] { (30f, false), (2f, true), (4f, true), (6f, true), (30f, false), (2f, true) })
        {
            worker.Position = new(x, 0, 0);
            World.Step(0.02f);
            Assert.Equal((x, isInside ? inside : outside), (x, figure.Material));
        }

        worker.Position = new(30, 0, 0);
        changer.ForceOverlap();
        Assert.Same(outside, figure.Material);

        var all = new MaterialChanger(worker);
        all.ChangeMaterial(festive);
        Assert.Same(festive, figure.Material);
        all.ResetMaterial();
        Assert.Same(outside, figure.Material);

        void Room(float x)
        {
            var room = Scene.AddChild("Room", new(x, 0, 0));
            room.Add<InteriorArea>();
            room.Add(new Collider { Size = new(4), IsVolume = true });
        }
    }

    [Fact]
    public void The_forelegs_of_a_sitting_animal_stay_attached_to_its_trunk()
    {
        foreach (var body in Animals.Ids.Select(Animals.Of))
        {
            var figure = Scene.AddChild("Animal").Add(new Figure(body) { Animation = "sit" });
            World.Step(0.02f);
            var places = new Matrix4x4[body.Parts.Length];
            figure.PlaceParts(places);

            var trunk = places[Array.FindIndex(body.Parts, part => part.Joint == Joint.Trunk)];
            var foreleg = Array.FindIndex(body.Parts, part => part.Joint == Joint.LeftLeg);
            Assert.Equal(0, Vector3.Distance(places[foreleg].Translation, Vector3.Transform(body.Parts[foreleg].Pivot, trunk)), 3);
        }
    }

    private sealed class Street : Component { [Inject] public readonly FunnelSystem Funnel = null!; }

    [Fact]
    public void A_component_is_found_by_the_tag_of_its_object_or_an_error_is_logged()
    {
        using var services = Services.Build(World, builder =>
        {
            builder.RegisterInstance(new UserModel { funnel = 1 });
            builder.RegisterInstance(new FunnelSettings("street", "paper"));
            builder.RegisterTypes(typeof(FunnelSystem), typeof(SceneFinderService)).SingleInstance();
        });
        var finder = services.Resolve<SceneFinderService>();
        Assert.Null(finder.FindImplementationWithTag<Street>("City"));
        var city = Scene.AddChild("Linden Street");
        city.Tag = "City";
        Assert.Null(finder.FindImplementationWithTag<Street>("City"));
        Assert.Equal([false, true], Errors.Select(error => error.Contains("with type")));

        city.Add<Street>();
        Assert.Equal("paper", finder.FindImplementationWithTag<Street>("City", inject: true)!.Funnel.FunnelId);
        services.Resolve<UserModel>().funnel = 2;
        Assert.Equal("", services.Resolve<FunnelSystem>().FunnelId);
    }
}
