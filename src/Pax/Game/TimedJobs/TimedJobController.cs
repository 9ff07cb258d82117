namespace Torvane.TimedJobs;

/// <summary>A piece of work that takes a while.</summary>
public sealed class TimedJobController(
    TimedJobModel model, ITimedJobSpeedFactorService speedFactorService, ITimedJobEventsListener listener,
    ITimedJobViewsPool viewsPool)
{
    public readonly TimedJobModel model = model;

    public ITimedJobView? view { get; private set; }
    public bool IsWorking { get; private set; }
    public bool IsFinished { get; private set; }

    /// <summary>From 0 to 1. Work that takes no time is done.</summary>
    public float Progress => model.duration > 0 ? Math.Clamp(model.timeElapsed / model.duration, 0, 1) : 1;

    public void Start()
    {
        IsWorking = true;
        IsFinished = false;
        model.timeElapsed = 0;
        foreach (var effect in model.effects) effect.Start();
        view?.ShowStart();
        listener.OnJobStarted(this);
    }

    public void Tick(float deltaTime)
    {
        if (!IsWorking || IsFinished) return;
        model.timeElapsed += speedFactorService.GetSpeedFactor() * deltaTime;
        if (model.duration <= model.timeElapsed)
        {
            Finish();
            return;
        }
        var progress = Progress;
        foreach (var effect in model.effects) effect.Apply(progress);
        view?.ShowProgress(progress);
        listener.OnJobProgress(this);
    }

    /// <summary>Whoever gave the job hears of its end whatever its effects do.</summary>
    public void Finish()
    {
        if (IsFinished) return;
        Abandon();
        try
        {
            foreach (var effect in model.effects) effect.Finish();
            view?.ShowFinish();
        }
        finally { listener.OnJobFinished(this); }
    }

    /// <summary>Ends it without telling its effects and its listener.</summary>
    public void Cancel()
    {
        Abandon();
        view?.ShowFinish();
    }

    public TimedJobSaveModel Save() =>
        new() { duration = model.duration, timeElapsed = model.timeElapsed, speedFactor = model.speedFactor };

    /// <summary>Goes on from a record, with the duration that the work has today.</summary>
    public void Load(TimedJobSaveModel record)
    {
        model.timeElapsed = record.timeElapsed;
        model.speedFactor = record.speedFactor;
        if (model.timeElapsed < model.duration)
        {
            IsWorking = true;
            listener.OnJobStarted(this);
            listener.OnJobProgress(this);
        }
        else listener.OnJobFinished(this);
    }

    public void BindView(ITimedJobView jobView)
    {
        view = jobView;
        if (IsWorking) jobView.ShowStart();
    }

    public void UnbindView() => view = null;

    public ITimedJobView SpawnInWorld()
    {
        var spawned = viewsPool.Spawn();
        BindView(spawned);
        return spawned;
    }

    public void DespawnFromWorld()
    {
        if (view is not { } shown) return;
        UnbindView();
        viewsPool.Despawn(shown);
    }

    /// <summary>It is over, and nobody hears of it.</summary>
    internal void Abandon()
    {
        IsWorking = false;
        IsFinished = true;
    }
}
