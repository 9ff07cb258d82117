using System.Collections;
using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class WorldTests : SceneTest
{
    private readonly List<string> _seen = [];

    private sealed class Probe : Component, IFrame, ILateFrame
    {
        public Action<string> Say = _ => { };
        public Action? Once;
        protected override void OnEnabled() => Say("enabled");
        protected override void OnFirstFrame() => Say("first");
        public void OnFrame(float seconds) { Say("frame"); Once?.Invoke(); Once = null; }
        public void OnLateFrame(float seconds) => Say("late");
        protected override void OnDisabled() => Say("disabled");
        protected override void OnDestroyed() => Say("destroyed");
    }

    [Fact]
    public void A_frame_runs_awaits_then_components_then_routines_then_tweens_then_the_late_frame_then_its_end()
    {
        World.Loop.Start(async () => { await World.Loop.NextFrame(); _seen.Add("await"); });
        World.Routines.Start(Steps());
        World.Tweens.Sequence().Append(() => _seen.Add("tween"));
        Scene.Add<Probe>(p => p.Say = _seen.Add);

        World.Step(0.02f);

        Assert.Equal(["step", "enabled", "await", "first", "frame", "routine", "tween", "late", "end"], _seen);

        IEnumerator Steps()
        {
            _seen.Add("step");
            yield return null;
            _seen.Add("routine");
            yield return Wait.EndOfFrame;
            _seen.Add("end");
        }
    }

    [Fact]
    public void A_component_that_throws_or_leaves_during_a_frame_does_not_stop_the_others()
    {
        var second = Scene.AddChild("second");
        Scene.Add<Probe>(p => p.Once = () => { second.Destroy(); throw new InvalidOperationException("boom"); });
        second.Add<Probe>(p => p.Say = text => _seen.Add("second " + text));
        Scene.AddChild("third").Add<Probe>(p =>
        {
            p.Enabled = true;
            p.Say = text => _seen.Add("third " + text);
        });

        World.Step(0.02f);

        Assert.DoesNotContain("second frame", _seen);
        Assert.Equal(["second disabled", "second destroyed"], _seen.Where(s => s.StartsWith("second")).TakeLast(2));
        Assert.Contains("third frame", _seen);
        Assert.Contains("boom", Assert.Single(Errors));
        Assert.False(second.Exists());
    }

    private sealed class Clumsy : Component, IFrame { public void OnFrame(float seconds) => throw new InvalidOperationException("again"); }

    [Fact]
    public void What_fails_in_every_frame_is_written_once()
    {
        Scene.Add<Clumsy>();
        World.Play(10);
        Assert.Contains("again", Assert.Single(Errors));
    }

    [Fact]
    public void What_comes_during_a_frame_starts_before_it_lives_one()
    {
        World.Tweens.Sequence().Append(() => Scene.Add<Probe>(probe => probe.Say = _seen.Add));
        World.Step(0.02f);
        Assert.Equal(["enabled", "first", "late"], _seen);
    }

    [Fact]
    public void A_part_that_goes_may_take_the_whole_with_it()
    {
        var room = Scene.AddChild("room");
        var desk = room.AddChild("desk");
        desk.Add<Probe>(probe => probe.Say = text => { if (text == "destroyed") room.Destroy(); });
        desk.Destroy();
        Assert.False(room.Exists() || desk.Exists());
    }

    [Fact]
    public void What_is_destroyed_does_not_come_back_into_the_tree()
    {
        var room = Scene.AddChild("room");
        var desk = room.AddChild("desk");
        desk.Destroy();
        desk.SiblingIndex = 0;
        Assert.Throws<InvalidOperationException>(() => desk.SetParent(room));
        Assert.Empty(room.Children);
        var chair = Scene.AddChild("chair");
        room.Destroy();
        Assert.Throws<InvalidOperationException>(() => chair.SetParent(room));
    }

    [Fact]
    public void Whatever_fails_as_an_object_goes_the_rest_of_it_goes_too()
    {
        var room = Scene.AddChild("room");
        room.Add<Probe>(probe => probe.Say = _seen.Add);
        room.Add<Probe>(probe => probe.Say = text => { if (text == "destroyed") throw new InvalidOperationException(); });
        room.Lifetime.Register(() => throw new InvalidOperationException());
        World.Routines.Start(Failing(), room);
        room.Destroy();
        World.Routines.Start(Failing(), room);
        World.Step(0.02f);
        Assert.Equal(["enabled", "disabled", "destroyed"], _seen);
        Assert.Equal(3, Errors.Count);

        static IEnumerator Failing()
        {
            try { yield return null; }
            finally { throw new InvalidOperationException(); }
        }
    }

    [Fact]
    public void What_destroys_itself_when_switched_off_hides_none_of_its_siblings_from_the_change()
    {
        var room = Scene.AddChild("room");
        var puff = room.AddChild("puff");
        puff.Add<Probe>(probe => probe.Say = text => { if (text == "disabled") puff.Destroy(); });
        var desk = room.AddChild("desk");
        room.ActiveSelf = false;
        Assert.Equal((false, false), (puff.Exists(), desk.IsActive));
    }

    [Fact]
    public void A_path_finds_the_active_object_that_has_all_of_it()
    {
        Scene.AddChild("Shop").AddChild("Panel");
        Scene.AddChild("Draft").AddChild("Panel").AddChild("Close").ActiveSelf = false;
        var wanted = Scene.AddChild("Draft").AddChild("Panel").AddChild("Close");
        Assert.Same(wanted, World.Scenes.FindObject("Panel/Close"));
        Assert.Same(wanted, World.Scenes.FindObject("Draft/Panel/Close"));
        Assert.Null(World.Scenes.FindObject("Shop/Panel/Close"));
    }

    [Fact]
    public void An_await_that_belongs_to_an_object_ends_with_it_and_lets_go_of_what_it_held()
    {
        var thing = Scene.AddChild("menu");
        var isLocked = false;
        World.Loop.Start(async () =>
        {
            isLocked = true;
            try { await World.Loop.Seconds(100, thing.Lifetime); }
            finally { isLocked = false; }
        });
        World.Step(0.02f);
        Assert.True(isLocked);

        thing.Destroy();
        World.Step(0.02f);

        Assert.False(isLocked);
        Assert.Empty(Errors);
    }

    [Fact]
    public void As_the_world_ends_owners_are_told_and_conditions_look_at_nothing_that_is_gone()
    {
        var isLocked = true;
        World.Loop.Start(async () =>
        {
            try { await World.Loop.Seconds(100, Scene.Lifetime); }
            finally { isLocked = false; }
        });
        World.Loop.Start(() => World.Loop.Until(() => Scene.Exists() ? false : throw new InvalidOperationException("It is gone")));
        World.Step(0.02f);
        World.Dispose();
        Assert.False(isLocked);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_is_done_only_after_the_game_has_closed_leaves_no_error_behind()
    {
        var services = Services.Build(World, _ => { });
        var written = new TaskCompletionSource();
        World.Loop.Start(async () => { await written.Task; services.Resolve<World>(); _seen.Add("told"); });
        Scene.Lifetime.Register(() => { services.Dispose(); written.SetResult(); });
        World.Dispose();
        Assert.Empty(_seen);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Awaits_and_what_other_threads_hand_over_go_on_in_a_frame_of_this_thread()
    {
        var threads = new List<int>();
        void Note() => threads.Add(Environment.CurrentManagedThreadId);
        using var isAwaited = new ManualResetEventSlim();
        World.Loop.Start(async () => { await Task.Run(() => { isAwaited.Wait(); World.Loop.Post(Note); }); Note(); });
        Assert.Empty(threads);
        isAwaited.Set();
        SpinWait.SpinUntil(() => { World.Step(0.02f); return threads.Count == 2; }, millisecondsTimeout: 10_000);
        Assert.Equal([Environment.CurrentManagedThreadId, Environment.CurrentManagedThreadId], threads);
        Assert.Throws<InvalidOperationException>(WaitOutside);

        void WaitOutside() => World.Loop.NextFrame();
    }

    [Fact]
    public void An_hour_is_an_hour_everywhere_and_two_worlds_do_not_share_it()
    {
        using var other = new World();
        var start = World.Clock.UtcNow;
        var fired = 0;
        World.Routines.Start(Every20Minutes());

        World.Play(3600, frame: 0.1f);

        Assert.Equal(3, fired);
        Assert.Equal(3600, (World.Clock.UtcNow - start).TotalSeconds, 0.2);
        Assert.Equal(start, other.Clock.UtcNow);

        IEnumerator Every20Minutes()
        {
            while (true)
            {
                yield return Wait.Seconds(1199);
                fired++;
            }
        }
    }

    [Fact]
    public void A_long_hitch_is_one_short_frame_of_game_time_while_real_time_goes_on()
    {
        World.Step(5);
        Assert.Equal(Clock.LongestFrame, World.Clock.Time, 0.001);
        Assert.Equal(5, World.Clock.RealTime, 0.001);
    }

    [Fact]
    public void Poses_follow_their_parents_and_survive_a_new_one()
    {
        var room = Scene.AddChild("room");
        var desk = room.AddChild("desk");
        desk.LocalPosition = new(1, 0, 0);
        room.Position = new(10, 0, 0);
        room.Turn(90);
        Assert.Equal(-1, desk.Position.Z, 0.001);
        Assert.Equal(10, desk.Position.X, 0.001);
        Assert.Equal(-1, desk.Forward.X, 0.001);

        desk.SetParent(Scene);
        room.Position = default;
        Assert.Equal(10, desk.Position.X, 0.001);
        Assert.Equal(-1, desk.Forward.X, 0.001);
    }

    [Fact]
    public void A_held_key_moves_a_selection_ten_times_a_second_after_a_pause_but_was_pressed_once()
    {
        var steps = 0;
        var presses = 0;
        Scene.Add<Probe>(p => p.Say = text =>
        {
            if (text != "frame") return;
            steps += World.Input.IsStep(Key.Down) ? 1 : 0;
            presses += World.Input.WasPressed(Key.Down) ? 1 : 0;
        });
        World.Input.Press(Key.Down);
        World.Play(0.45, frame: 0.02f);
        Assert.Equal((1, 1), (steps, presses));
        World.Play(1, frame: 0.02f);
        Assert.Equal((11, 1), (steps, presses));
        World.Input.Release(Key.Down);
        World.Play(1, frame: 0.02f);
        Assert.Equal(11, steps);
    }
}
