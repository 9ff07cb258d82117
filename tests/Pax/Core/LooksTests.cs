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
    public void A_picture_is_found_by_its_last_name_too(string name, string? found) =>
        Assert.Equal(found, new AssetManager(World).ProvideResourceByName(name));

    /// <summary>Two rooms side by side, and a lawn.</summary>
    [Fact]
    public void Whoever_is_in_a_house_wears_something_else_than_outside()
    {
        Room(x: 2);
        Room(x: 6);
        var (inside, festive) = (new Material("Inside", Color.Black), new Material("Festive", Color.White));
        var worker = Scene.AddChild("Worker");
        var figure = worker.Add<Figure>();
        worker.Add(new Collider { IsNoticed = true });
        var changer = worker.Add(new InteriorMaterialChanger { InsideMaterial = inside });

        foreach (var (x, isInside) in new[] { (2f, true), (4f, true), (6f, true), (30f, false), (2f, true) })
        {
            worker.Position = new(x, 0, 0);
            World.Step(0.02f);
            Assert.Equal((x, isInside), (x, figure.Material == inside));
        }

        worker.Position = new(30, 0, 0);
        changer.ForceOverlap();
        Assert.Null(figure.Material);

        var all = new MaterialChanger(worker);
        all.ChangeMaterial(festive);
        Assert.Same(festive, figure.Material);
        all.ResetMaterial();
        Assert.Null(figure.Material);

        void Room(float x)
        {
            var room = Scene.AddChild("Room", new(x, 0, 0));
            room.Add<InteriorArea>();
            room.Add(new Collider { Size = new(4), IsVolume = true });
        }
    }

    [Fact]
    public void A_sitting_animal_keeps_its_forelegs()
    {
        foreach (var body in Animals.Ids.Select(Animals.Of))
        {
            var figure = Scene.AddChild("Animal").Add(new Figure(body) { Animation = "sit" });
            World.Step(0.02f);
            var places = new Matrix4x4[body.Parts.Length];
            figure.Place(places);

            var trunk = places[Array.FindIndex(body.Parts, part => part.Joint == Joint.Trunk)];
            var foreleg = Array.FindIndex(body.Parts, part => part.Joint == Joint.LeftLeg);
            Assert.Equal(0, Vector3.Distance(places[foreleg].Translation, Vector3.Transform(body.Parts[foreleg].Pivot, trunk)), 3);
        }
    }

    [Fact]
    public void One_copy_can_do_something_else_under_the_same_name()
    {
        var clips = new ClipSet(new Clip("idle") { Loops = true }, new Clip("wave"));
        var library = new AnimatorsLibrary().Add("People", clips);
        var (one, other) = (Make(), Make());
        var changer = one.Object.Add<AnimationsChanger>();

        changer.ChangeNodeAnimation("idle", new Clip("yawn") { Loops = true });
        changer.ChangeNodeAnimation("idle", new Clip("dream") { Loops = true });
        Assert.Equal(("dream", "idle"), (one.Clip!.Name, other.Clip!.Name));
        changer.RemoveOverride("idle");
        Assert.Equal("idle", one.Clip.Name);

        changer.ChangeNodeAnimation("fly", new Clip("yawn"));
        Assert.Contains("Unable to change animation of node fly", Assert.Single(Errors));

        Animator Make() => Scene.AddChild("Person").Add<Animator>(animator => animator.Clips = library.Find("People")!);
    }

    private sealed class Diary(Action<string> note) : Component, IAnimationStateListener
    {
        public void OnAnimatorStateEntered(Animator animator, string clip) => note($"+{clip}");

        public void OnAnimatorStateExited(Animator animator, string clip)
        {
            note($"-{clip}");
            throw new InvalidOperationException("The pen is empty");
        }
    }

    [Fact]
    public void Whoever_listens_hears_each_change_of_an_animation_whatever_the_others_do()
    {
        Clip Told(string name) => new(name) { Behaviours = [new AnimationStateInformer()] };
        using var services = Services.Build(World, builder => builder.RegisterInstance(
            new AnimatorsLibrary().Add("Cats", new ClipSet(Told("sit"), Told("purr"))).Add("Dogs", new ClipSet(Told("bark")))));
        List<string> heard = [];
        Scene.Add(new Diary(heard.Add));
        var pet = Scene.AddChild("Pet");
        pet.Add(new Diary(heard.Add));
        var animator = pet.Add<Animator>();
        var changer = pet.Add<AnimatorChanger>();
        services.Fill(changer);

        changer.ChangeAnimator("Cats");
        animator.Play("purr");
        changer.ChangeAnimator("Dogs");
        Assert.Equal("+sit +sit -sit -sit +purr +purr -purr -purr +bark +bark", string.Join(' ', heard));
        Assert.Equal(4, Errors.Count);
        changer.ChangeAnimator("Fish");
        Assert.Equal(("bark", 5), (animator.Clip!.Name, Errors.Count));
    }

    [Fact]
    public void A_clip_shows_what_it_needs_wherever_it_hangs()
    {
        Clip Told(string name) => new(name) { Behaviours = [new AnimationStateInformer()] };
        var cleaner = Scene.AddChild("Cleaner");
        var brooms = new[] { cleaner.AddChild("Hand").AddChild("Broom"), cleaner.AddChild("Broom") };
        foreach (var broom in brooms) broom.ActiveSelf = false;
        cleaner.Add(new AnimationChildManagement
        {
            Children = new Dictionary<string, ChildSetup[]> { ["sweep"] = [new("Broom", eAction.Enable, eAction.Disable)] },
        });
        var animator = cleaner.Add<Animator>(animator => animator.Clips = new(Told("idle"), Told("sweep")));
        animator.Play("sweep");
        Assert.All(brooms, broom => Assert.True(broom.ActiveSelf));
        animator.Play("idle");
        Assert.All(brooms, broom => Assert.False(broom.ActiveSelf));
        Assert.Empty(Errors);
    }

    private sealed class Street : Component { [Inject] public readonly FunnelSystem Funnel = null!; }

    [Fact]
    public void What_is_tagged_is_found_and_filled_and_what_is_missing_is_named()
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
