namespace Torvane.Pax.People;

/// <summary>The piece of work that somebody does in a zone, with its gauge over them.</summary>
public sealed class PaxPeopleZoneTimedJobSubController(PaxPeopleController person) : ITimedJobEventsListener
{
    private const float SecondsToShowFinish = 1;

    private bool _shouldSendEvents = true;

    public TimedJobController? CurrentJob { get; private set; }

    public void OnJobStarted(TimedJobController job)
    {
        CurrentJob = job;
        job.SpawnInWorld();
        Follow(job);
        if (_shouldSendEvents) person.SendEvent(PeopleEvents.JOB_STARTED);
    }

    public void OnJobProgress(TimedJobController job) => Follow(job);

    public void OnJobFinished(TimedJobController job)
    {
        person.World.Tweens.Sequence(job).Interval(SecondsToShowFinish).Append(job.DespawnFromWorld);
        if (CurrentJob == job) CurrentJob = null;
        if (_shouldSendEvents) person.SendEvent(PeopleEvents.JOB_FINISHED);
    }

    /// <summary>Nobody is told of its end.</summary>
    public void CancelCurrentJob()
    {
        if (CurrentJob is not { } job) return;
        _shouldSendEvents = false;
        try { job.Finish(); }
        finally { _shouldSendEvents = true; }
    }

    public void Dispose() => CurrentJob?.Finish();

    private void Follow(TimedJobController job)
    {
        if (job.view is { } gauge && person.BaseView is { } body) gauge.Position = body.Position;
    }
}
