using System.Numerics;

namespace Torvane.TimedJobs;

public interface ITimedJobEventsListener
{
    void OnJobStarted(TimedJobController job);
    void OnJobProgress(TimedJobController job);
    void OnJobFinished(TimedJobController job);
}

/// <summary>Asked on every tick, so a bonus counts from the moment it changes.</summary>
public interface ITimedJobSpeedFactorService { float GetSpeedFactor(); }

/// <summary>Something that grows with the progress of a job.</summary>
public interface ITimedJobEffect
{
    void MergeEffect(ITimedJobEffect effect);
    void Start();
    void Apply(float progress);
    void Finish();
}

/// <summary>Shows a job in the world, as a gauge over whoever works.</summary>
public interface ITimedJobView
{
    Vector3 Position { get; set; }
    void ShowStart();
    void ShowProgress(float progress);
    void ShowFinish();
}

public interface ITimedJobViewsPool
{
    ITimedJobView Spawn();
    void Despawn(ITimedJobView view);
}
