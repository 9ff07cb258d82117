using Pax.Engine;

namespace Torvane.Zones;

/// <summary>How long a kind of work takes in a zone, in seconds.</summary>
public interface ITimedJobDurationProvider { float GetJobDuration(ZoneController zone, int type); }

/// <summary>What grows with each piece of work in a zone.</summary>
public interface IZoneTimedJobEffectsService { ITimedJobEffect[] CreateEffects(ZoneController zone); }

/// <summary>Work done in a zone. Its view shows that the zone is in use; then whoever wanted the work hears of it.</summary>
public sealed class ZoneTimedJobsSubController(
    ZoneController zone, ITimedJobsSystem jobsSystem, World world, ITimedJobDurationProvider? durationProvider = null,
    IZoneTimedJobEffectsService? effectsService = null)
{
    private sealed class UseOfZone(ZoneController zone, ITimedJobEventsListener listener) : ITimedJobEventsListener
    {
        public void OnJobStarted(TimedJobController job)
        {
            if (zone.IsDisposed) return;
            zone.baseView?.OnUseStarted();
            listener.OnJobStarted(job);
        }

        public void OnJobProgress(TimedJobController job)
        {
            if (!zone.IsDisposed) listener.OnJobProgress(job);
        }

        public void OnJobFinished(TimedJobController job)
        {
            if (zone.IsDisposed) return;
            zone.baseView?.OnUseFinished();
            listener.OnJobFinished(job);
        }
    }

    public TimedJobController CreateJob(ITimedJobEventsListener listener) =>
        CreateJob(listener, zone.model.GetJobDuration(zone.model.level), CreateEffects());

    public TimedJobController CreateJob(ITimedJobEventsListener listener, float duration, ITimedJobEffect[] effects) =>
        jobsSystem.Create(duration, effects, new UseOfZone(zone, listener));

    public TimedJobController CreateJob(ITimedJobEventsListener listener, int type) =>
        durationProvider is null
            ? CreateUsualJob(listener)
            : CreateJob(listener, durationProvider.GetJobDuration(zone, type), CreateEffects());

    public TimedJobController CreateJobWithSpeedFactor(
        ITimedJobEventsListener listener, int type, ITimedJobSpeedFactorService speedFactorService) =>
        durationProvider is null
            ? CreateUsualJob(listener)
            : CreateJobWithSpeedFactor(listener, durationProvider.GetJobDuration(zone, type), CreateEffects(), speedFactorService);

    public TimedJobController CreateJobWithSpeedFactor(
        ITimedJobEventsListener listener, float duration, ITimedJobEffect[] effects,
        ITimedJobSpeedFactorService speedFactorService) =>
        jobsSystem.CreateWithSpeedFactor(duration, effects, speedFactorService, new UseOfZone(zone, listener));

    private ITimedJobEffect[] CreateEffects() => effectsService?.CreateEffects(zone) ?? [];

    private TimedJobController CreateUsualJob(ITimedJobEventsListener listener)
    {
        world.Log.Error("The optionalJobDurationProvider hasn't been injected. Using the default job creator.");
        return CreateJob(listener);
    }
}
