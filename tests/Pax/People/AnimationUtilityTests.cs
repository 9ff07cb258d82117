using System.Numerics;
using Pax.Engine;
using Torvane.Oro.Game.Utils;
using Torvane.Pax.Animations;
using Torvane.Pax.Game.UI.Utils;
using Torvane.Pax.Game.Utils.Animations;

namespace Pax.Tests.People;

public sealed class AnimationUtilityTests : SceneTest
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
        var (letter, gavel) = (folder.AddChild("letter"), thing.AddChild("gavel"));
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
    public void A_clip_can_begin_a_little_later()
    {
        var sway = new Clip("sway") { Behaviours = [new AnimatorPlayRandomTime(1, 1)] };
        var animator = Scene.Add<Animator>(animator => animator.Clips = new ClipSet(sway));
        World.Play(0.9);
        Assert.Equal(0, animator.Seconds);
        World.Play(0.5);
        Assert.InRange(animator.Seconds, 0.3f, 0.5f);
    }

    [Theory]
    [InlineData(1, false, 1.25, 1)]
    [InlineData(0, false, 1, 0.8)]
    [InlineData(1, true, 1.25, 1)]
    public void A_background_of_tiles_fits_any_window_and_scrolls(float match, bool isRaw, float across, float up)
    {
        (World.Screen.Width, World.Screen.Height) = (2400, 1080);
        Scene.Add<Canvas>(canvas => canvas.Match = match);
        var thing = Scene.AddChild("background");
        thing.Add<Picture>();
        var background = (BackgroundParallax)thing.Add(isRaw ? new TileableRawImage() : new BackgroundParallax());
        background.OffsetSpeed = new Vector2(0.1f, 0);
        background.Initialize();
        background.Tick(12);
        Assert.Equal(new Vector2(across, up), background.Tiling);
        Assert.Equal(0.2, background.Offset.X, 0.0001);
        Assert.Equal(4, OroMathUtils.Mod(-1, 5));
    }
}
