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
    private sealed class EndListener : Component, IAnimationFinishedListener
    {
        public int Calls;
        public void OnAnimationFinished() => Calls++;
    }

    private static Clip ClipWithInformer(string name) => new(name) { Behaviours = [new AnimationStateInformer()] };

    [Fact]
    public void A_clip_shows_and_hides_named_child_objects_and_notifies_the_nearest_listener_at_its_end()
    {
        var above = Scene.Add<EndListener>();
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
        Assert.Equal((false, 1), (letter.ActiveSelf, above.Calls));

        var own = thing.Add<EndListener>();
        animator.Play("read");
        World.Play(1.1);
        Assert.Equal((1, 1), (own.Calls, above.Calls));

        gavel.ActiveSelf = false;
        animator.Set("illness", 2);
        animator.Play("case");
        Assert.Equal((false, true), (letter.ActiveSelf, gavel.ActiveSelf));
        animator.Set("illness", 3);
        animator.Play("case");
        Assert.Equal((true, false), (letter.ActiveSelf, gavel.ActiveSelf));
    }

    [Fact]
    public void Dragging_rotates_an_object_so_that_its_near_side_follows_the_pointer()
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
    public void A_clip_starts_after_its_random_delay()
    {
        var sway = new Clip("sway") { Behaviours = [new AnimatorPlayRandomTime(1, 1)] };
        var animator = Scene.Add<Animator>(animator => animator.Clips = new ClipSet(sway));
        World.Play(0.9);
        Assert.Equal(0, animator.Seconds);
        World.Play(0.5);
        Assert.InRange(animator.Seconds, 0.3f, 0.5f);
    }

    [Fact]
    public void Particles_are_shown_and_started_and_stopped_and_hidden_by_the_path_of_their_object()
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
    public void Menu_animations_let_a_menu_slide_in_from_below_or_grow_from_nothing()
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
    public void The_movement_of_a_clip_can_be_replaced_for_one_object_without_changing_other_objects()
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

        // Listeners still hear of the replaced clip, and the same clip follows it.
        List<string> heard = [];
        one.Object.Add(new ClipLog(heard.Add));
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

        // Replacements belong to one set of clips. They don't apply to another set, and apply again when the first one is back.
        one.Clips = new ClipSet(new Clip("wave") { Next = "idle" }, new Clip("idle") { Loops = true });
        changer.ChangeNodeAnimation("idle", new Clip("sleep"));
        Assert.Equal(("wave", "sleep"), (one.Clips.Find("wave")!.Pose, one.Clips.Find("idle")!.Pose));
        one.Clips = clips;
        changer.ChangeNodeAnimation("idle", new Clip("yawn"));
        Assert.Equal(("bow", "yawn"), (one.Clips.Find("wave")!.Pose, one.Clips.Find("idle")!.Pose));

        Animator Make() => Scene.AddChild("Person").Add<Animator>(animator => animator.Clips = library.Find("People")!);
    }

    private sealed class ClipLog(Action<string> note) : Component, IAnimationStateListener
    {
        public void OnAnimatorStateEntered(Animator animator, string clip) => note($"+{clip}");

        public void OnAnimatorStateExited(Animator animator, string clip)
        {
            note($"-{clip}");
            throw new InvalidOperationException("The pen is empty");
        }
    }

    [Fact]
    public void Every_listener_is_told_when_a_clip_begins_and_ends_even_if_another_listener_throws()
    {
        using var services = Services.Build(World, builder => builder.RegisterInstance(
            new AnimatorsLibrary().Add("Cats", new ClipSet(ClipWithInformer("sit"), ClipWithInformer("purr")))
                .Add("Dogs", new ClipSet(ClipWithInformer("bark")))));
        List<string> heard = [];
        Scene.Add(new ClipLog(heard.Add));
        var pet = Scene.AddChild("Pet");
        pet.Add(new ClipLog(heard.Add));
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
    public void Child_objects_of_a_given_name_are_visible_only_while_their_clip_plays()
    {
        var cleaner = Scene.AddChild("Cleaner");
        var brooms = new[] { cleaner.AddChild("Hand").AddChild("Broom"), cleaner.AddChild("Broom") };
        foreach (var broom in brooms) broom.ActiveSelf = false;
        cleaner.Add(new AnimationChildManagement
        {
            Children = new Dictionary<string, ChildSetup[]> { ["sweep"] = [new("Broom", eAction.Enable, eAction.Disable)] },
        });
        var animator = cleaner.Add<Animator>(animator => animator.Clips = new(ClipWithInformer("idle"), ClipWithInformer("sweep")));
        animator.Play("sweep");
        Assert.All(brooms, broom => Assert.True(broom.ActiveSelf));
        animator.Play("idle");
        Assert.All(brooms, broom => Assert.False(broom.ActiveSelf));
        Assert.Empty(Errors);
    }

    /// <summary>After the clip "Hide" a menu is deactivated, but a part of a menu isn't. Without clips a menu changes at once.</summary>
    [Fact]
    public void Clips_animate_how_a_menu_appears_and_disappears()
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
    public void An_animator_is_told_whether_the_button_around_it_can_be_pressed()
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
