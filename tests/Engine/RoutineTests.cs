using System.Collections;
using Pax.Engine;

namespace Pax.Tests.Engine;

public class RoutineTests
{
    private readonly World _world = new();
    private readonly List<string> _seen = [];

    [Fact]
    public void Stopped_from_within_it_takes_no_further_step_and_still_cleans_up()
    {
        Routine? self = null;
        self = _world.Routines.Start(Steps());
        _world.Step(0.02f);
        _world.Step(0.02f);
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
    public void Stopping_one_stops_what_it_waits_for_but_an_ended_one_lets_it_go_on_in_the_same_frame()
    {
        var outer = _world.Routines.Start(Outer());
        _world.Step(0.02f);
        Assert.Equal(["inner", "outer goes on"], _seen);
        outer.Stop();
        _world.Play(1);
        Assert.Equal(["inner", "outer goes on"], _seen);

        IEnumerator Outer()
        {
            yield return _world.Routines.Start(Inner());
            _seen.Add("outer goes on");
            yield return _world.Routines.Start(Inner());
        }

        IEnumerator Inner()
        {
            yield return null;
            _seen.Add("inner");
        }
    }

    [Fact]
    public void Stopped_by_what_it_begins_to_wait_for_it_stops_that_too()
    {
        Routine? outer = null;
        outer = _world.Routines.Start(Outer());
        _world.Play(1);
        Assert.Equal(["stopping"], _seen);

        IEnumerator Outer()
        {
            yield return null;
            yield return _world.Routines.Start(Inner());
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
        var errors = 0;
        _world.Log.Line += (level, _) => errors += level == LogLevel.Error ? 1 : 0;
        _world.Routines.Start(Failing());
        _world.Routines.Start(Fine());
        _world.Step(0.02f);
        Assert.Equal(["fine"], _seen);
        Assert.Equal(1, errors);

        static IEnumerator Failing() { yield return null; throw new InvalidOperationException(); }
        IEnumerator Fine() { yield return null; _seen.Add("fine"); }
    }

    [Fact]
    public void A_clean_up_that_fails_is_logged_and_the_others_still_run()
    {
        var errors = 0;
        _world.Log.Line += (level, _) => errors += level == LogLevel.Error ? 1 : 0;
        var stopped = _world.Routines.Start(Outer());
        stopped.Stop();
        Assert.Equal(["outer"], _seen);
        Assert.Equal(1, errors);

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
