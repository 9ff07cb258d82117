namespace Torvane.People;

/// <summary>
/// A piece of work of a person's own, with its gauge over the person. Whoever gives the job names this as its listener.
/// </summary>
public sealed class PeopleTimedJobSubController(PeopleController person) : ITimedJobEventsListener
{
    private const float SecondsToShowFinish = 1;

    public TimedJobController? CurrentJob { get; set; }
    public bool IsWorkingOnJob => CurrentJob is { IsFinished: false };

    /// <summary>Forgets the job without ending it, and takes its gauge away.</summary>
    public void Dispose()
    {
        CurrentJob?.DespawnFromWorld();
        CurrentJob = null;
    }

    public void StartJob(TimedJobController job)
    {
        CurrentJob = job;
        job.Start();
    }

    /// <summary>To be called in each frame by whoever gives the person a job.</summary>
    public void Tick(float deltaTime) => CurrentJob?.Tick(deltaTime);
    public void FinishJob() => CurrentJob?.Finish();

    /// <summary>Nobody hears of the end, but the gauge goes as after any other.</summary>
    public void Cancel()
    {
        if (CurrentJob is not { } job) return;
        job.Cancel();
        OnJobFinished(job);
    }

    public void OnJobStarted(TimedJobController job)
    {
        job.SpawnInWorld();
        Follow(job);
    }

    public void OnJobProgress(TimedJobController job) => Follow(job);

    public void OnJobFinished(TimedJobController job)
    {
        if (job.view is null) return;
        CurrentJob = null;
        person.World.Tweens.Sequence(job).Interval(SecondsToShowFinish).Append(job.DespawnFromWorld);
    }

    private void Follow(TimedJobController job)
    {
        if (job.view is { } view && person.BaseView is { } body) view.Position = body.Position;
    }
}
