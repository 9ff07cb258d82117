using System.Collections;
using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class RoutineTests : SceneTest
{
    private readonly List<string> _seen = [];

    [Fact]
    public void A_routine_that_stops_itself_takes_no_further_step_and_cleans_up()
    {
        Routine? self = null;
        self = World.Routines.Start(Steps());
        World.Step(0.02f);
        World.Step(0.02f);
        Assert.Equal(["stopping", "cleaned"], _seen);
        Assert.False(self.IsRunning);

        IEnumerator Steps()
        {
            try
            {
                yield return null;
                self!.Stop();
                _seen.Add("stopping");
                yield return null;
                _seen.Add("too far");
            }
            finally { _seen.Add("cleaned"); }
        }
    }

    [Fact]
    public void A_routine_continues_after_the_routine_that_it_waits_for_and_stops_that_one_when_it_is_stopped()
    {
        var outer = World.Routines.Start(Outer());
        World.Step(0.02f);
        Assert.Equal(["inner", "outer goes on"], _seen);
        outer.Stop();
        World.Play(1);
        Assert.Equal(["inner", "outer goes on"], _seen);

        IEnumerator Outer()
        {
            yield return World.Routines.Start(Inner());
            _seen.Add("outer goes on");
            yield return World.Routines.Start(Inner());
        }

        IEnumerator Inner()
        {
            yield return null;
            _seen.Add("inner");
        }
    }

    [Fact]
    public void A_routine_that_stops_the_routine_that_started_it_ends_too()
    {
        Routine? outer = null;
        outer = World.Routines.Start(Outer());
        World.Play(1);
        Assert.Equal(["stopping"], _seen);

        IEnumerator Outer()
        {
            yield return null;
            yield return World.Routines.Start(Inner());
        }

        IEnumerator Inner()
        {
            outer!.Stop();
            _seen.Add("stopping");
            yield return null;
            _seen.Add("too far");
        }
    }

    [Fact]
    public void An_exception_ends_only_its_own_routine()
    {
        World.Routines.Start(Failing(), failed: () => throw new InvalidOperationException());
        World.Routines.Start(Fine());
        World.Step(0.02f);
        Assert.Equal(["fine"], _seen);
        Assert.Equal(2, Errors.Count);

        static IEnumerator Failing()
        {
            yield return null;
            throw new InvalidOperationException();
        }

        IEnumerator Fine()
        {
            yield return null;
            _seen.Add("fine");
        }
    }

    [Fact]
    public void All_finally_blocks_of_a_routine_run_even_if_one_throws()
    {
        var stopped = World.Routines.Start(Outer());
        stopped.Stop();
        Assert.Equal(["outer"], _seen);
        Assert.Single(Errors);

        IEnumerator Outer()
        {
            try { yield return Inner(); }
            finally { _seen.Add("outer"); }
        }

        static IEnumerator Inner()
        {
            try { yield return null; }
            finally { throw new InvalidOperationException(); }
        }
    }
}
