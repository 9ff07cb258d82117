using Pax.Engine;

namespace Torvane.TimedJobs;

/// <summary>Keeps all jobs of the scene, in the order in which they were made.</summary>
public interface ITimedJobsSystem : IDisposable
{
    IReadOnlyCollection<TimedJobController> CurrentJobs { get; }
    void Tick(float deltaTime);

    /// <summary>The job waits until whoever asked for it starts or loads it.</summary>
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

    /// <summary>One that fails doesn't stop the others. What fails as it ends leaves a step later.</summary>
    public void Tick(float deltaTime) => _jobs.Each(world.Log, (Jobs: _jobs, Seconds: deltaTime), static (job, with) =>
    {
        job.Tick(with.Seconds);
        if (job.IsFinished) with.Jobs.Remove(job);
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

    /// <summary>Nobody is told, and none of them runs any more, not even in the step that ended it all.</summary>
    public void Dispose()
    {
        foreach (var job in _jobs) job.Abandon();
        _jobs.Clear();
    }
}
