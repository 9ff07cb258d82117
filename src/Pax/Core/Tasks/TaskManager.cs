using System.Collections;
using Autofac;
using Pax.Engine;
using Torvane.Messaging;

namespace Torvane.Core;

public readonly record struct LoadingStartEvent(double startTime) : IMessageBusEvent;
public readonly record struct LoadingEndEvent(double endTime, double delta, string scene) : IMessageBusEvent;

/// <summary>A start can't go on. Only a new one helps.</summary>
public readonly record struct StartFailedEvent(string Task) : IMessageBusEvent;

public sealed class TaskManagerSettings
{
    /// <summary>In seconds: how often a waiting task looks for its dependencies.</summary>
    public float checkCompletedTaskInterval { get; init; } = 0.016f;
    public bool enableTaskLogs { get; init; }
}

/// <summary>
/// Runs the graph of tasks that hangs below its object, in the order of the tree, and tells when those that count for the
/// boot are complete.
/// </summary>
public sealed class TaskManager : Component
{
    [Inject] private readonly IMessageBus _bus = null!;
    [Inject] private readonly TaskManagerSettings _settings = null!;
    private List<Task> _tasks = [];

    /// <summary>True in the frame after the start at the earliest, even if all tasks were done at once.</summary>
    public bool bootCompleted { get; private set; }
    public double startTime { get; private set; }

    /// <summary>Hangs a task on an object of its own that is named like its class.</summary>
    public T AddTask<T>(Task?[]? after = null, bool isBoot = true, Action<T>? prepare = null) where T : Task, new() =>
        Object.AddChild(typeof(T).Name).Add<T>(task =>
        {
            task.dependencies = after ?? [];
            task.isBoot = isBoot;
            prepare?.Invoke(task);
        });

    /// <summary>A task that the game does without: if it fails, the start goes on.</summary>
    public T AddOptionalTask<T>(Task?[]? after = null) where T : Task, new() =>
        AddTask<T>(after, isBoot: false, task => task.isOptional = true);

    /// <summary>A task that waits for nothing does its work in here, so a later one that depends on it starts as well.</summary>
    public void StartTasks()
    {
        bootCompleted = false;
        startTime = World.Clock.RealTime;
        _bus.Notify(new LoadingStartEvent(startTime));
        _tasks = Object.GetAllBelow<Task>();
        foreach (var task in _tasks)
        {
            task.TaskManager = this;
            task.WaitDependencies();
        }
        StartRoutine(WaitBootCompleted());
    }

    /// <param name="what">A task, or a scene.</param>
    internal void OnFailed(string what) => _bus.Notify(new StartFailedEvent(what));

    public void StopTasks()
    {
        StopRoutines();
        foreach (var task in _tasks) task.StopTask();
    }

    /// <summary>From 0 to 1, by the weights of the boot tasks.</summary>
    public float GetBootProgress()
    {
        var boot = _tasks.Where(task => task.isBoot);
        var done = boot.Sum(task => task.Progress);
        return done == 0 ? 0 : done / boot.Sum(task => task.MaxProgress);
    }

    private IEnumerator WaitBootCompleted()
    {
        var pause = Wait.Seconds(_settings.checkCompletedTaskInterval);
        do yield return pause;
        while (_tasks.Any(task => task is { isBoot: true, IsCompleted: false }));
        bootCompleted = true;
        var now = World.Clock.RealTime;
        _bus.Notify(new LoadingEndEvent(now, now - startTime, World.Scenes.Active));
    }
}

public sealed class DITaskManagerInstaller(TaskManagerSettings settings) : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterInstance(settings);
}
