using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Game;

public sealed class TimedJobTests : ITimedJobEventsListener, ITimedJobSpeedFactorService, ITimedJobViewsPool
{
    private readonly TimedJobsSystem _jobs;
    private readonly List<string> _told = [];
    private Action<TimedJobController> _whenFinished = _ => { };
    private readonly World _world = new();
    private float _speed = 1;

    public TimedJobTests() => _jobs = new TimedJobsSystem(this, _world);

    private sealed class Gauge(List<string> told) : ITimedJobView
    {
        public Vector3 Position { get; set; }
        public void ShowStart() => told.Add("view starts");
        public void ShowProgress(float progress) => told.Add($"view {progress}");
        public void ShowFinish() => told.Add("view ends");
    }

    private sealed class Effect(List<string> told) : ITimedJobEffect
    {
        public void MergeEffect(ITimedJobEffect effect) { }
        public void Start() => told.Add("effect starts");
        public void Apply(float progress) => told.Add($"effect {progress}");
        public void Finish() => told.Add(Breaks ? throw new InvalidOperationException("An effect") : "effect ends");
        public bool Breaks { get; init; }
    }

    float ITimedJobSpeedFactorService.GetSpeedFactor() => _speed;
    void ITimedJobEventsListener.OnJobStarted(TimedJobController job) => _told.Add($"{job.model.id} starts");
    void ITimedJobEventsListener.OnJobProgress(TimedJobController job) => _told.Add($"{job.model.id} at {job.Progress}");
    ITimedJobView ITimedJobViewsPool.Spawn() => new Gauge(_told);
    void ITimedJobViewsPool.Despawn(ITimedJobView view) => _told.Add("view back");

    void ITimedJobEventsListener.OnJobFinished(TimedJobController job)
    {
        _told.Add($"{job.model.id} ends");
        _whenFinished(job);
    }

    private string Told() => _told.TakeAll();

    [Fact]
    public void A_timed_job_advances_at_its_present_speed_and_notifies_its_effects_and_its_view_and_its_listener()
    {
        var job = _jobs.CreateWithSpeedFactor(10, [new Effect(_told)], this, this);
        _jobs.Tick(100);
        Assert.Equal("", Told());

        job.SpawnInWorld();
        job.Start();
        Assert.Equal("effect starts, view starts, 1 starts", Told());

        _speed = 2;
        _jobs.Tick(2);
        _speed = 0;
        _jobs.Tick(100);
        Assert.Equal("effect 0.4, view 0.4, 1 at 0.4, effect 0.4, view 0.4, 1 at 0.4", Told());

        _speed = 1;
        _jobs.Tick(6.1f);
        Assert.Equal("effect ends, view ends, 1 ends", Told());
        Assert.Empty(_jobs.CurrentJobs);

        job.Finish();
        job.DespawnFromWorld();
        job.DespawnFromWorld();
        Assert.Equal("view back", Told());
    }

    [Fact]
    public void A_loaded_timed_job_continues_with_its_present_duration_rather_than_the_saved_one()
    {
        var saved = _jobs.Create(20, [], this);
        saved.Start();
        _jobs.Tick(5);
        var record = saved.Save();
        Told();

        var loaded = _jobs.Create(10, [], this);
        loaded.Load(record);
        Assert.Equal("2 starts, 2 at 0.5", Told());

        // A job whose time is over when it is loaded reports its end, and stays in the list.
        var done = _jobs.Create(5, [], this);
        done.Load(record);
        Assert.Equal("3 ends", Told());
        _jobs.Tick(5.1f);
        Assert.Equal("1 at 0.505, 2 ends", Told());
        Assert.Equal([saved, done], _jobs.CurrentJobs);
    }

    [Fact]
    public void A_cancelled_timed_job_is_removed_without_notifying_anybody_and_its_id_is_not_reused()
    {
        var job = _jobs.Create(10, [new Effect(_told)], this);
        job.Start();
        Told();
        job.Cancel();
        _jobs.Tick(1);
        Assert.Equal("", Told());
        Assert.Null(_jobs.Find(1));
        Assert.Equal(2, _jobs.Create(1, [], this).model.id);
    }

    [Fact]
    public void A_listener_can_start_and_cancel_other_timed_jobs_when_a_timed_job_finishes()
    {
        var first = _jobs.Create(1, [], this);
        var second = _jobs.Create(1, [], this);
        first.Start();
        second.Start();
        Told();
        _whenFinished = _ =>
        {
            second.Cancel();
            _jobs.Create(1, [], this).Start();
        };

        _jobs.Tick(2);
        Assert.Equal("1 ends, 3 starts", Told());
        Assert.Equal(3, Assert.Single(_jobs.CurrentJobs).model.id);

        _whenFinished = job => job.Start();
        _jobs.Tick(2);
        _jobs.Tick(0.5f);
        Assert.Equal("3 ends, 3 starts, 3 at 0.5", Told());
    }

    /// <summary>The other jobs stop only when the whole job system ends.</summary>
    [Fact]
    public void A_timed_job_whose_listener_throws_does_not_stop_the_other_timed_jobs()
    {
        var errors = 0;
        _world.Log.Line += (level, _) => errors += level == LogLevel.Error ? 1 : 0;
        foreach (var seconds in (float[])[1, 2, 3]) _jobs.Create(seconds, [], this).Start();
        Told();
        _whenFinished = _ => throw new InvalidOperationException();
        _jobs.Tick(1.1f);
        Assert.Equal(("1 ends, 2 at 0.55, 3 at 0.36666667", 1), (Told(), errors));

        _whenFinished = _ => _jobs.Dispose();
        _jobs.Tick(1);
        _jobs.Tick(9);
        Assert.Equal(("2 ends", 1, 0), (Told(), errors, _jobs.CurrentJobs.Count));

        // The listener is told that the job has finished even if an effect throws an exception.
        _whenFinished = _ => { };
        _jobs.Create(1, [new Effect(_told) { Breaks = true }], this).Start();
        _jobs.Tick(2);
        Assert.Equal(("effect starts, 4 starts, 4 ends", 2), (Told(), errors));
    }

    [Fact]
    public void A_timed_job_with_a_duration_of_0_finishes_in_its_first_step()
    {
        var job = _jobs.Create(0, [], this);
        Assert.Equal(1, job.Progress);
        job.Start();
        _jobs.Tick(0);
        Assert.Equal("1 starts, 1 ends", Told());
    }
}
