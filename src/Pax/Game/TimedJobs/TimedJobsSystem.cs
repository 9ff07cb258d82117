using Pax.Engine;

namespace Torvane.TimedJobs;

/// <summary>Creates all jobs of the game, advances them, and removes the finished ones.</summary>
public interface ITimedJobsSystem : IDisposable
{
    IReadOnlyCollection<TimedJobController> CurrentJobs { get; }
    void Tick(float deltaTime);

    /// <summary>Creates a job that doesn't run yet: the caller has to call its `Start` or `Load`.</summary>
    TimedJobController Create(float duration, ITimedJobEffect[] effects, ITimedJobEventsListener listener);
    TimedJobController CreateWithSpeedFactor(
        float duration, ITimedJobEffect[] effects, ITimedJobSpeedFactorService speedFactorService,
        ITimedJobEventsListener listener);

    TimedJobController? Find(int id);
    List<TimedJobController> Find(Predicate<TimedJobController> filter);
}

public sealed class TimedJobSpeedFactorDefaultService : ITimedJobSpeedFactorService
{
    public float GetSpeedFactor() => TimedJobModel.DEFAULT_SPEED_FACTOR;
}

public sealed class TimedJobsSystem(ITimedJobViewsPool viewsPool, World world) : ITimedJobsSystem
{
    private static readonly TimedJobSpeedFactorDefaultService s_normalSpeed = new();
    private readonly LiveList<TimedJobController> _jobs = new();
    private int _lastGeneratedId;

    public IReadOnlyCollection<TimedJobController> CurrentJobs => _jobs;

    /// <summary>
    /// Advances all jobs, and removes the finished ones. An exception is logged and doesn't stop the other jobs; a job that throws as it
    /// finishes is removed in the next step.
    /// </summary>
    public void Tick(float deltaTime) => _jobs.Each(world.Log, (Jobs: _jobs, Seconds: deltaTime), static (job, step) =>
    {
        job.Tick(step.Seconds);
        if (job.IsFinished) step.Jobs.Remove(job);
    }, "Job");

    public TimedJobController Create(float duration, ITimedJobEffect[] effects, ITimedJobEventsListener listener) =>
        CreateWithSpeedFactor(duration, effects, s_normalSpeed, listener);

    public TimedJobController CreateWithSpeedFactor(
        float duration, ITimedJobEffect[] effects, ITimedJobSpeedFactorService speedFactorService,
        ITimedJobEventsListener listener)
    {
        var model = new TimedJobModel(++_lastGeneratedId, duration, effects);
        var job = new TimedJobController(model, speedFactorService, listener, viewsPool);
        _jobs.Add(job);
        return job;
    }

    public TimedJobController? Find(int id)
    {
        foreach (var job in _jobs)
            if (job.model.id == id) return job;
        return null;
    }

    public List<TimedJobController> Find(Predicate<TimedJobController> filter) => [.. _jobs.Where(job => filter(job))];

    /// <summary>Ends all jobs without telling their listeners. None runs any more, even if this is called in the middle of a step.</summary>
    public void Dispose()
    {
        foreach (var job in _jobs) job.MarkAsFinished();
        _jobs.Clear();
    }
}
