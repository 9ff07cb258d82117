namespace Torvane.People;

/// <summary>
/// Runs a person's own timed job, with a progress gauge that follows the person. Make this object the job's events listener, or forward the
/// events to it.
/// </summary>
public sealed class PeopleTimedJobSubController(PeopleController person) : ITimedJobEventsListener
{
    private const float SecondsToShowFinish = 1;

    public TimedJobController? CurrentJob { get; set; }
    public bool IsWorkingOnJob => CurrentJob is { IsFinished: false };

    /// <summary>Removes the progress gauge and the reference to the job. The job is neither finished nor cancelled.</summary>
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

    /// <summary>Advances the job, for example after the player was away. In each frame, <see cref="ITimedJobsSystem"/> does that.</summary>
    public void Tick(float deltaTime) => CurrentJob?.Tick(deltaTime);
    public void FinishJob() => CurrentJob?.Finish();

    /// <summary>Cancels the job. Its gauge disappears after a second, as at a normal end.</summary>
    public void Cancel()
    {
        if (CurrentJob is not { } job) return;
        job.Cancel();
        OnJobFinished(job);
    }

    public void OnJobStarted(TimedJobController job)
    {
        job.SpawnInWorld();
        PutGaugeOverPerson(job);
    }

    public void OnJobProgress(TimedJobController job) => PutGaugeOverPerson(job);

    public void OnJobFinished(TimedJobController job)
    {
        if (job.view is null) return;
        CurrentJob = null;
        person.World.Tweens.Sequence(job).Interval(SecondsToShowFinish).Append(job.DespawnFromWorld);
    }

    private void PutGaugeOverPerson(TimedJobController job)
    {
        if (job.view is { } view && person.BaseView is { } body) view.Position = body.Position;
    }
}
