using System.Numerics;
using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;
using Torvane.Oro.Game.Utils;
using Torvane.Pax.Animations;
using Torvane.Pax.Game.UI.Menus.Animation;
using Torvane.Pax.Game.UI.Utils;
using Torvane.Pax.Game.Utils.Animations;
using Torvane.UI;

namespace Pax.Tests.Kit;

public sealed class AnimationTests : SceneTest
{
    private sealed class Ear : Component, IAnimationFinishedListener
    {
        public int Heard;
        public void OnAnimationFinished() => Heard++;
    }

    [Fact]
    public void Clips_show_and_hide_named_children_and_tell_the_nearest_who_wait()
    {
        var above = Scene.Add<Ear>();
        var thing = Scene.AddChild("thing");
        var folder = thing.AddChild("folder");
        var letter = folder.AddChild("letter");
        var gavel = thing.AddChild("gavel");
        var cases = new ShowPatientChildObjects((eMedicalRoom.CONSULTATION, ["letter"]), (eMedicalRoom.SURGERY, ["gavel"]));
        var animator = thing.Add<Animator>(animator => animator.Clips = new ClipSet(new Clip("idle"),
            new Clip("read") { Behaviours = [new ShowChildObjects("letter", "no such thing"), new AnimationFinishedInformer()] },
            new Clip("empty") { Behaviours = [new DisableChildObjects("folder")] },
            new Clip("case") { Behaviours = [cases] }));

        animator.Play("empty");
        Assert.Equal((true, false), (folder.ActiveSelf, letter.ActiveSelf));
        animator.Play("read");
        Assert.True(letter.ActiveSelf);
        animator.Play("idle");
        Assert.Equal((false, 1), (letter.ActiveSelf, above.Heard));

        var own = thing.Add<Ear>();
        animator.Play("read");
        World.Play(1.1);
        Assert.Equal((1, 1), (own.Heard, above.Heard));

        gavel.ActiveSelf = false;
        animator.Set("illness", 2);
        animator.Play("case");
        Assert.Equal((false, true), (letter.ActiveSelf, gavel.ActiveSelf));
        animator.Set("illness", 3);
        animator.Play("case");
        Assert.Equal((true, false), (letter.ActiveSelf, gavel.ActiveSelf));
    }

    [Fact]
    public void The_near_side_of_what_is_turned_goes_with_the_hand()
    {
        Scene.Add<Canvas>();
        var globe = Scene.AddChild("Globe");
        Scene.AddChild("Hand").Add<Picture>().Fill().Object.Add<RotateTargetByTouch>(hand => hand.Target = globe);
        World.Input.Move(new Vector2(100, 100));
        World.Step(0.02f);
        World.Input.Press();
        World.Step(0.02f);
        foreach (var x in new[] { 130, 160 })
        {
            World.Input.Move(new Vector2(x, 100));
            World.Step(0.02f);
        }
        Assert.InRange(-globe.Forward.X, 0.4f, 1);
    }

    [Fact]
    public void A_clip_can_begin_a_little_later()
    {
        var sway = new Clip("sway") { Behaviours = [new AnimatorPlayRandomTime(1, 1)] };
        var animator = Scene.Add<Animator>(animator => animator.Clips = new ClipSet(sway));
        World.Play(0.9);
        Assert.Equal(0, animator.Seconds);
        World.Play(0.5);
        Assert.InRange(animator.Seconds, 0.3f, 0.5f);
    }

    [Fact]
    public void A_clip_starts_and_ends_particles_by_their_path()
    {
        Scene.Add<Canvas>();
        var dust = Scene.AddChild("feet").AddChild("dust");
        dust.ActiveSelf = false;
        dust.Add(new Particles { PerSecond = 50, LifeSeconds = 0.2f, PlaysWhenEnabled = false });
        var particles = Scene.Add<AnimationParticles>();

        particles.EnableParticles("feet/dust");
        Assert.False(dust.Get<Particles>()!.IsPlaying);
        particles.PlayParticles("feet/dust");
        World.Play(1);
        Assert.True(dust.Get<Particles>()!.IsPlaying);
        particles.StopParticles("feet/dust");
        World.Play(0.5);
        Assert.False(dust.Get<Particles>()!.IsPlaying);
        particles.DisableParticles("feet/dust");
        particles.PlayParticles("feet");
        particles.StopParticles("no such thing");
        Assert.False(dust.ActiveSelf);
    }

    [Fact]
    public void A_menu_slides_in_from_below_and_springs_up()
    {
        Scene.Add<Canvas>();
        var slid = Part();
        var sprung = Part();
        var slide = Scene.AddChild("slide").Add<SlideBottomMenuAnimation>(way =>
        {
            way.Background = Part();
            way.Content = slid;
        });
        var spring = Scene.AddChild("spring").Add<ShowUpMenuAnimation>(way =>
        {
            way.Background = Part();
            way.Content = sprung;
        });
        Assert.False(slid.Object.ActiveSelf);
        slide.Show();
        spring.Show();
        World.Play(0.1);
        Assert.InRange(slid.Object.Area!.AnchoredPosition.Y, -499, 119);
        Assert.InRange(slide.Background.Alpha, 0.1f, 0.9f);
        World.Play(0.2);
        Assert.Equal((120, 1, 1), (slid.Object.Area.AnchoredPosition.Y, slid.Alpha, sprung.Object.LocalScale.X));

        slide.Hide();
        spring.Hide();
        World.Play(0.3);
        Assert.Equal((-380, false, false), (slid.Object.Area.AnchoredPosition.Y, slid.Object.ActiveSelf, sprung.Object.ActiveSelf));

        Group Part() => Scene.AddChild("part").Add<Area>(area => area.AnchoredPosition = new Vector2(0, 120)).Object.Add<Group>();
    }

    [Fact]
    public void One_copy_can_do_something_else_under_the_same_name()
    {
        var clips = new ClipSet(
            new Clip("idle") { Loops = true }, new Clip("wave") { Next = "idle", Behaviours = [new AnimationStateInformer()] });
        var library = new AnimatorsLibrary().Add("People", clips);
        var one = Make();
        var other = Make();
        var changer = one.Object.Add<AnimationsChanger>();

        changer.ChangeNodeAnimation("idle", new Clip("yawn") { Loops = true });
        changer.ChangeNodeAnimation("idle", new Clip("dream") { Loops = true });
        Assert.Equal(("idle", "dream", "idle"), (one.Clip!.Name, one.Clip.Pose, other.Clip!.Pose));
        changer.RemoveOverride("idle");
        Assert.Equal("idle", one.Clip.Pose);

        // Whoever hears of a clip still does, and the same comes after it.
        List<string> heard = [];
        one.Object.Add(new Diary(heard.Add));
        changer.ChangeNodeAnimation("wave", new Clip("bow", Seconds: 2));
        one.Play("wave");
        World.Play(1.5);
        Assert.Equal(("wave", "bow"), (one.Clip.Name, one.Clip.Pose));
        World.Play(1);
        Assert.Equal("idle", one.Clip.Name);
        Assert.Equal(["+wave", "-wave"], heard);
        Errors.Clear();

        changer.ChangeNodeAnimation("fly", new Clip("yawn"));
        Assert.Contains("Unable to change animation of node fly", Assert.Single(Errors));

        // As somebody else it has other clips, whatever they are called, and its own again afterwards.
        one.Clips = new ClipSet(new Clip("wave") { Next = "idle" }, new Clip("idle") { Loops = true });
        changer.ChangeNodeAnimation("idle", new Clip("sleep"));
        Assert.Equal(("wave", "sleep"), (one.Clips.Find("wave")!.Pose, one.Clips.Find("idle")!.Pose));
        one.Clips = clips;
        changer.ChangeNodeAnimation("idle", new Clip("yawn"));
        Assert.Equal(("bow", "yawn"), (one.Clips.Find("wave")!.Pose, one.Clips.Find("idle")!.Pose));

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

    /// <summary>A part of a menu stays as its clip leaves it; a menu is gone then, at once if it has no clip.</summary>
    [Fact]
    public void Clips_bring_something_and_take_it_away()
    {
        var clips = new ClipSet(
            new Clip("Show", 0.5f) { Moves = static (thing, share) => thing.LocalScale = new Vector3(share) },
            new Clip("Hide", 0.3f) { Moves = static (thing, share) => thing.LocalScale = new Vector3(1 - share) });
        var menu = Add<CinematicMenuAnimation>(clips);
        var part = Add<CinematicWidgetAnimation>(clips);
        var plain = Add<CinematicMenuAnimation>(null);
        var all = new[] { menu, part, plain };
        foreach (var one in all) one.Show();
        World.Play(0.25);
        Assert.InRange(menu.Object.LocalScale.X, 0.4f, 0.6f);
        World.Play(0.4);
        Assert.Equal((0.5f, 1, 1), (menu.ShowAnimationLength, menu.Object.LocalScale.X, part.Object.LocalScale.X));

        foreach (var one in all) one.Hide();
        World.Play(0.1);
        Assert.Equal((true, false), (menu.Object.ActiveSelf, plain.Object.ActiveSelf));
        World.Play(0.4);
        Assert.Equal((false, true, 0), (menu.Object.ActiveSelf, part.Object.ActiveSelf, part.Object.LocalScale.X));

        T Add<T>(ClipSet? clips) where T : CinematicMenuAnimation, new()
        {
            var thing = Scene.AddChild("Card");
            thing.ActiveSelf = false;
            if (clips is not null) thing.Add<Animator>(animator => animator.Clips = clips);
            return thing.Add<T>();
        }
    }

    [Fact]
    public void An_arrow_invites_as_long_as_its_button_can_be_pressed()
    {
        Scene.Add<Canvas>();
        var ui = new Layout(Scene);
        var button = ui.Button("Buy", "UI_BUILD", () => { });
        var arrow = ui.Icon("arrow-up");
        Layout.Put(button, arrow);
        var animator = arrow.Object.Add<Animator>();
        arrow.Object.Add<VisibleWhenInteractable>(made => made.RefreshOnUpdate = true);
        World.Play(0.1);
        Assert.True(animator.GetBool("IsVisible"));
        button.Interactable = false;
        World.Play(0.1);
        Assert.False(animator.GetBool("IsVisible"));
    }
}
