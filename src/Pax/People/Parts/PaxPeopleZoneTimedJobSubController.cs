namespace Torvane.Pax.People;

/// <summary>
/// Receives the events of the timed job that a person does in a zone. Shows its progress over the person, and sends JOB_STARTED and JOB_FINISHED
/// to the person's state machine.
/// </summary>
public sealed class PaxPeopleZoneTimedJobSubController(PaxPeopleController person) : ITimedJobEventsListener
{
    private const float SecondsToShowFinish = 1;

    private bool _shouldSendEvents = true;

    public TimedJobController? CurrentJob { get; private set; }

    public void OnJobStarted(TimedJobController job)
    {
        CurrentJob = job;
        job.SpawnInWorld();
        PutGaugeOverPerson(job);
        if (_shouldSendEvents) person.SendEvent(PeopleEvents.JOB_STARTED);
    }

    public void OnJobProgress(TimedJobController job) => PutGaugeOverPerson(job);

    public void OnJobFinished(TimedJobController job)
    {
        person.World.Tweens.Sequence(job).Interval(SecondsToShowFinish).Append(job.DespawnFromWorld);
        if (CurrentJob == job) CurrentJob = null;
        if (_shouldSendEvents) person.SendEvent(PeopleEvents.JOB_FINISHED);
    }

    /// <summary>Ends the current job at once, without sending JOB_FINISHED to the person.</summary>
    public void CancelCurrentJob()
    {
        if (CurrentJob is not { } job) return;
        _shouldSendEvents = false;
        try { job.Finish(); }
        finally { _shouldSendEvents = true; }
    }

    public void Dispose() => CurrentJob?.Finish();

    private void PutGaugeOverPerson(TimedJobController job)
    {
        if (job.view is { } gauge && person.BaseView is { } body) gauge.Position = body.Position;
    }
}
