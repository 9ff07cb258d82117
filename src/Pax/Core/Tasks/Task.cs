using System.Collections;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>
/// A step of a start, a scene's entry or exit, or a restart. It waits for the steps that it depends on, then works and ends
/// in <see cref="Complete"/>, now or later.
/// </summary>
public class Task : Component
{
    [Inject] private readonly TaskManagerSettings _settings = null!;
    private int _runs;

    /// <summary>What must be complete before; entries may be missing.</summary>
    public IReadOnlyList<Task?> dependencies { get; set; } = [];

    /// <summary>Its manager's boot lasts until this is complete.</summary>
    public bool isBoot { get; set; }

    /// <summary>The game does without it: when it fails, whoever waits for it goes on.</summary>
    public bool isOptional { get; set; }

    /// <summary>From the next start on it is complete at once.</summary>
    public bool dontRunAgain { get; set; }

    /// <summary>Its weight in the boot's progress.</summary>
    public float MaxProgress { get; set; } = 1;
    public float Progress => IsCompleted ? MaxProgress : 0;
    public bool IsCompleted { get; private set; }

    /// <summary>The manager that started it last.</summary>
    public TaskManager? TaskManager { get; internal set; }
    public double startTime { get; private set; }

    public void WaitDependencies()
    {
        Note($"Task {this} is now waiting for its dependencies to complete.");
        StopTask();
        StartRoutine(StartOnceReady());
    }

    public void StopTask()
    {
        IsCompleted = false;
        _runs++;
        StopRoutines();
        DoStop();
    }

    public override string ToString() => Name;

    protected virtual void DoStart() => Complete();

    /// <summary>Undoes or ends what <see cref="DoStart"/> began. The task's own routines are stopped by then.</summary>
    protected virtual void DoStop() { }

    protected void Complete()
    {
        IsCompleted = true;
        var now = World.Clock.RealTime;
        Note($"{this} completed. Start: {startTime} Duration:{now - startTime} IsBoot: {isBoot} " +
            $"Total duration: {now - TaskManager?.startTime}");
    }

    /// <summary>It can't go on. Its manager tells whoever shows that to the player; those who wait for it keep waiting.</summary>
    protected void Fail(Exception reason)
    {
        World.Log.Error(reason, $"Task {this}");
        if (isOptional) Complete();
        else TaskManager?.OnFailed(Name);
    }

    /// <summary>
    /// For work over several frames: it completes with it, or fails with it. What becomes of it once the task was stopped concerns
    /// nobody.
    /// </summary>
    protected async void CompleteAfter(Func<AsyncTask> work)
    {
        var run = _runs;
        try
        {
            await work();
            if (run == _runs && !IsDestroyed) Complete();
        }
        catch (OperationCanceledException) { }
        catch (Exception exception)
        {
            if (run == _runs && !IsDestroyed) Fail(exception);
            else World.Log.Info($"Task {this} was stopped: {exception.Message}");
        }
    }

    private IEnumerator StartOnceReady()
    {
        if (FirstOpenDependency() is { } open)
        {
            Note($"Task {open} has not yet finished, and is a dependency for task {this}");
            Note($"Task {this} can't start because some dependencies have not completed.");
            var pause = Wait.Seconds(_settings.checkCompletedTaskInterval);
            while (FirstOpenDependency() is not null) yield return pause;
        }
        Note($"Dependencies for task {this} have completed and now can start.");
        startTime = World.Clock.RealTime;
        Note($"{this} started at {startTime}");
        try
        {
            if (dontRunAgain) Complete();
            else DoStart();
        }
        catch (Exception exception) { Fail(exception); }
    }

    private Task? FirstOpenDependency()
    {
        for (var i = 0; i < dependencies.Count; i++)
            if (dependencies[i] is { IsCompleted: false } open) return open;
        return null;
    }

    private void Note(string text)
    {
        if (_settings.enableTaskLogs) World.Log.Info($"#Tasks# {text}");
    }
}
