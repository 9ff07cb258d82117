using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class TweenTests : SceneTest
{
    private readonly List<string> _seen = [];
    private float _value;

    private Tween Value(float end, float seconds) =>
        World.Tweens.To(this, () => _value, v => _value = v, end, seconds).Ease(Ease.Linear);

    [Fact]
    public void A_tween_sequence_can_be_extended_after_a_method_has_returned_it()
    {
        var shown = Show();
        shown.Append(() => _seen.Add("after")).Append(Value(2, 1));
        Assert.Empty(_seen);

        World.Play(1.5);
        Assert.Equal(["begin", "after"], _seen);
        Assert.InRange(_value, 1.3, 1.7);

        Sequence Show() => World.Tweens.Sequence().Append(() => _seen.Add("begin")).Append(Value(1, 1));
    }

    [Fact]
    public void A_tween_sequence_goes_on_to_its_end_after_a_callback_has_thrown()
    {
        var ended = "";
        World.Tweens.Sequence()
            .Append(() => throw new InvalidOperationException())
            .Append(() => _seen.Add("next"))
            .OnEnd(completed => ended = completed ? "completed" : "killed");
        World.Step(0.02f);
        Assert.Equal(["next"], _seen);
        Assert.Single(Errors);
        Assert.Equal("completed", ended);
    }

    [Fact]
    public void A_killed_tween_sequence_skips_its_callbacks_but_a_completed_one_runs_them()
    {
        var ends = new List<bool>();
        Sequence Make() => World.Tweens.Sequence(this, "UI")
            .Append(() => _seen.Add("1")).Append(Value(5, 1)).Append(() => _seen.Add("2")).Insert(0.5f, () => _seen.Add("1.5"));

        Make().OnEnd(ends.Add);
        World.Tweens.KillId("UI");
        World.Play(2);
        Assert.Empty(_seen);

        Make().OnComplete(() => _seen.Add("done")).OnEnd(ends.Add);
        World.Tweens.Kill(this, complete: true);
        Assert.Equal(["1", "1.5", "2", "done"], _seen);
        Assert.Equal(5, _value);
        Assert.Equal([false, true], ends);
    }

    [Fact]
    public void A_motion_in_a_tween_sequence_waits_for_its_turn_and_can_be_killed_alone()
    {
        var part = Value(10, 1);
        var whole = World.Tweens.Sequence().Interval(0.5f).Append(part).Append(() => _seen.Add("end"));
        World.Play(0.4);
        Assert.Equal(0, _value);
        World.Play(0.6);
        part.Kill();
        var stopped = _value;
        World.Play(0.7);
        Assert.Equal(stopped, _value);
        Assert.Equal(["end"], _seen);
        Assert.True(whole.IsComplete);
    }

    [Fact]
    public void Joined_motions_run_together_and_follow_the_ease_of_their_tween_sequence()
    {
        var other = 0f;
        World.Tweens.Sequence().Ease(Ease.CubicIn).Append(Value(1, 1))
            .Append(Value(2, 1)).Join(World.Tweens.FromTo(this, 10, value => other = value, 20, 1).Ease(Ease.Linear));
        World.Play(1);
        Assert.Equal(0.25f, _value, 0.01f);
        Assert.Equal(0, other);
        World.Play(0.9);
        Assert.Equal(2 * MathF.Pow(0.95f, 3), _value, 0.01f);
        Assert.Equal(10 * _value, other, 0.01f);
    }

    [Fact]
    public void A_tween_sequence_can_be_extended_until_it_has_ended()
    {
        var part = Value(1, 1);
        var whole = World.Tweens.Sequence().Append(part);
        part.OnEnd(_ => whole.Append(() => _seen.Add("added")));
        World.Step(0.02f);
        World.Tweens.Kill(this);
        World.Play(2);
        Assert.Equal(["added"], _seen);

        var late = Value(1, 1);
        late.OnEnd(completed => _seen.Add($"late {completed}"));
        whole.Append(late);
        Assert.Equal(["added", "late False"], _seen);
    }

    [Fact]
    public void The_callback_at_the_end_of_a_nested_tween_sequence_is_called_despite_rounding_errors()
    {
        World.Tweens.Sequence().Interval(0.3f).Append(World.Tweens.Sequence().Interval(0.1f).Append(() => _seen.Add("end")));
        World.Play(1);
        Assert.Equal(["end"], _seen);
    }

    [Fact]
    public void Code_that_awaits_a_tween_sequence_continues_in_the_frame_after_its_end()
    {
        var empty = World.Tweens.Sequence();
        World.Loop.Start(async () =>
        {
            await empty.Ended;
            _seen.Add("next frame");
        });
        World.Tweens.Sequence().Append(() => _seen.Add("same frame"));
        World.Step(0.02f);
        Assert.True(empty.IsComplete);
        World.Step(0.02f);
        Assert.Equal(["same frame", "next frame"], _seen);
    }

    [Fact]
    public void All_callbacks_at_the_end_of_a_tween_sequence_run_even_if_one_throws()
    {
        World.Tweens.Sequence()
            .OnComplete(() => throw new InvalidOperationException()).OnComplete(() => _seen.Add("complete"))
            .OnEnd(_ => throw new InvalidOperationException()).OnEnd(_ => _seen.Add("unlocked"));
        World.Step(0.02f);
        Assert.Equal(["complete", "unlocked"], _seen);
        Assert.Equal(2, Errors.Count);
    }

    [Fact]
    public void A_motion_can_be_completed_by_its_own_step_callback()
    {
        var move = Value(1, 10);
        move.OnStep(move.Complete);
        World.Step(0.02f);
        Assert.Equal((1, true), (_value, move.IsComplete));
    }

    [Fact]
    public void Easing_functions_have_the_right_start_and_end()
    {
        Func<float, float>[] eases =
        [
            Ease.Linear, Ease.SineInOut, Ease.QuadOut, Ease.CubicIn, Ease.CubicOut, Ease.QuartInOut,
            Ease.CircOut, Ease.BackIn, Ease.BackOut, Ease.BounceOut, Ease.Flash(1),
        ];
        foreach (var ease in eases)
        {
            Assert.Equal(0, ease(0), 0.0001);
            Assert.Equal(1, ease(1), 0.0001);
        }
        Assert.Equal(0, Ease.Flash(2)(1), 0.0001);
        Assert.Equal(1, Ease.Flash(2)(0.5f), 0.0001);
        Assert.True(Ease.BackOut(0.7f) > 1);
    }
}
