using System.Collections;
using Pax.Engine;

namespace Pax.Tests.Engine;

public class WorldTests
{
    private readonly World _world = new();
    private readonly List<string> _seen = [];
    private readonly List<string> _errors = [];

    public WorldTests() => _world.Log.Line += (level, text) => { if (level == LogLevel.Error) _errors.Add(text); };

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

    private SceneObject OpenScene(Action<SceneObject>? build = null)
    {
        _world.Scenes.Add("test", build ?? (_ => { }));
        return _world.Scenes.Load("test")!;
    }

    [Fact]
    public void A_frame_runs_awaits_then_components_then_routines_then_tweens_then_the_late_frame_then_its_end()
    {
        var scene = OpenScene();
        _world.Loop.Start(async () => { await _world.Loop.NextFrame(); _seen.Add("await"); });
        _world.Routines.Start(Steps());
        _world.Tweens.Sequence().Append(() => _seen.Add("tween"));
        scene.Add<Probe>(p => p.Say = _seen.Add);

        _world.Step(0.02f);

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
        var scene = OpenScene();
        var second = scene.AddChild("second");
        scene.Add<Probe>(p => p.Once = () => { second.Destroy(); throw new InvalidOperationException("boom"); });
        second.Add<Probe>(p => p.Say = text => _seen.Add("second " + text));
        scene.AddChild("third").Add<Probe>(p => (p.Enabled, p.Say) = (true, text => _seen.Add("third " + text)));

        _world.Step(0.02f);

        Assert.DoesNotContain("second frame", _seen);
        Assert.Equal(["second disabled", "second destroyed"], _seen.Where(s => s.StartsWith("second")).TakeLast(2));
        Assert.Contains("third frame", _seen);
        Assert.Contains("boom", Assert.Single(_errors));
        Assert.False(second.Exists());
    }

    [Fact]
    public void What_comes_during_a_frame_starts_before_it_lives_one()
    {
        var scene = OpenScene();
        _world.Tweens.Sequence().Append(() => scene.Add<Probe>(probe => probe.Say = _seen.Add));
        _world.Step(0.02f);
        Assert.Equal(["enabled", "first", "late"], _seen);
    }

    [Fact]
    public void A_part_that_goes_may_take_the_whole_with_it()
    {
        var room = OpenScene().AddChild("room");
        var desk = room.AddChild("desk");
        desk.Add<Probe>(probe => probe.Say = text => { if (text == "destroyed") room.Destroy(); });
        desk.Destroy();
        Assert.False(room.Exists() || desk.Exists());
    }

    [Fact]
    public void What_is_destroyed_does_not_come_back_into_the_tree()
    {
        var room = OpenScene().AddChild("room");
        var desk = room.AddChild("desk");
        desk.Destroy();
        desk.SiblingIndex = 0;
        Assert.Throws<InvalidOperationException>(() => desk.SetParent(room));
        Assert.Empty(room.Children);
        room.Destroy();
        Assert.Throws<InvalidOperationException>(() => _world.Scenes.Find("test")!.AddChild("chair").SetParent(room));
    }

    [Fact]
    public void Whatever_fails_as_an_object_goes_the_rest_of_it_goes_too()
    {
        var room = OpenScene().AddChild("room");
        room.Add<Probe>(probe => probe.Say = _seen.Add);
        room.Add<Probe>(probe => probe.Say = text => { if (text == "destroyed") throw new InvalidOperationException(); });
        room.Lifetime.Register(() => throw new InvalidOperationException());
        _world.Routines.Start(Failing(), room);
        room.Destroy();
        _world.Routines.Start(Failing(), room);
        _world.Step(0.02f);
        Assert.Equal(["enabled", "disabled", "destroyed"], _seen);
        Assert.Equal(3, _errors.Count);

        static IEnumerator Failing()
        {
            try { yield return null; }
            finally { throw new InvalidOperationException(); }
        }
    }

    [Fact]
    public void What_destroys_itself_when_switched_off_hides_none_of_its_siblings_from_the_change()
    {
        var room = OpenScene().AddChild("room");
        var puff = room.AddChild("puff");
        puff.Add<Probe>(probe => probe.Say = text => { if (text == "disabled") puff.Destroy(); });
        var desk = room.AddChild("desk");
        room.ActiveSelf = false;
        Assert.Equal((false, false), (puff.Exists(), desk.IsActive));
    }

    [Fact]
    public void A_path_finds_the_active_object_that_has_all_of_it()
    {
        var scene = OpenScene();
        scene.AddChild("Shop").AddChild("Panel");
        scene.AddChild("Draft").AddChild("Panel").AddChild("Close").ActiveSelf = false;
        var wanted = scene.AddChild("Draft").AddChild("Panel").AddChild("Close");
        Assert.Same(wanted, _world.Scenes.FindObject("Panel/Close"));
        Assert.Same(wanted, _world.Scenes.FindObject("Draft/Panel/Close"));
        Assert.Null(_world.Scenes.FindObject("Shop/Panel/Close"));
    }

    [Fact]
    public void An_await_that_belongs_to_an_object_ends_with_it_and_lets_go_of_what_it_held()
    {
        var thing = OpenScene().AddChild("menu");
        var isLocked = false;
        _world.Loop.Start(async () =>
        {
            isLocked = true;
            try { await _world.Loop.Seconds(100, thing.Lifetime); }
            finally { isLocked = false; }
        });
        _world.Step(0.02f);
        Assert.True(isLocked);

        thing.Destroy();
        _world.Step(0.02f);

        Assert.False(isLocked);
        Assert.Empty(_errors);
    }

    [Fact]
    public void Awaits_and_what_other_threads_hand_over_go_on_in_a_frame_of_this_thread()
    {
        var threads = new List<int>();
        void Note() => threads.Add(Environment.CurrentManagedThreadId);
        _world.Loop.Start(async () => { await Task.Run(() => _world.Loop.Post(Note)); Note(); });
        Assert.Empty(threads);
        SpinWait.SpinUntil(() => { _world.Step(0.02f); return threads.Count == 2; }, millisecondsTimeout: 10_000);
        Assert.Equal([Environment.CurrentManagedThreadId, Environment.CurrentManagedThreadId], threads);
    }

    [Fact]
    public void An_hour_is_an_hour_everywhere_and_two_worlds_do_not_share_it()
    {
        using var other = new World();
        var start = _world.Clock.UtcNow;
        var fired = 0;
        _world.Routines.Start(Every20Minutes());

        _world.Play(3600, frame: 0.1f);

        Assert.Equal(3, fired);
        Assert.Equal(3600, (_world.Clock.UtcNow - start).TotalSeconds, 0.2);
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
        _world.Step(5);
        Assert.Equal(Clock.LongestFrame, _world.Clock.Time, 0.001);
        Assert.Equal(5, _world.Clock.RealTime, 0.001);
    }

    [Fact]
    public void Poses_follow_their_parents_and_survive_a_new_one()
    {
        var scene = OpenScene();
        var room = scene.AddChild("room");
        var desk = room.AddChild("desk");
        desk.LocalPosition = new(1, 0, 0);
        room.Position = new(10, 0, 0);
        room.Turn(90);
        Assert.Equal(-1, desk.Position.Z, 0.001);
        Assert.Equal(10, desk.Position.X, 0.001);
        Assert.Equal(-1, desk.Forward.X, 0.001);

        desk.SetParent(scene);
        room.Position = default;
        Assert.Equal(10, desk.Position.X, 0.001);
        Assert.Equal(-1, desk.Forward.X, 0.001);
    }

    [Fact]
    public void A_held_key_moves_a_selection_ten_times_a_second_after_a_pause_but_was_pressed_once()
    {
        var (steps, presses) = (0, 0);
        OpenScene().Add<Probe>(p => p.Say = text =>
        {
            if (text != "frame") return;
            steps += _world.Input.IsStep(Key.Down) ? 1 : 0;
            presses += _world.Input.WasPressed(Key.Down) ? 1 : 0;
        });
        _world.Input.Press(Key.Down);
        _world.Play(0.45, frame: 0.02f);
        Assert.Equal((1, 1), (steps, presses));
        _world.Play(1, frame: 0.02f);
        Assert.Equal((11, 1), (steps, presses));
        _world.Input.Release(Key.Down);
        _world.Play(1, frame: 0.02f);
        Assert.Equal(11, steps);
    }
}
