using System.Collections;
using Pax.Engine;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>The boot graph runs again.</summary>
public sealed class TaskStartKernel : InstantTask
{
    [Inject] private readonly Kernel _kernel = null!;

    protected override void Do() => _kernel.StartTasks();
}

public sealed class TaskStopKernel : InstantTask
{
    [Inject] private readonly Kernel _kernel = null!;

    protected override void Do() => _kernel.StopTasks();
}

public sealed class TaskStopWebCallEngine : InstantTask
{
    [Inject] private readonly IWebCallEngine _webEngine = null!;

    protected override void Do() => _webEngine.Stop();
}

/// <summary>Leaves the game for the scene that it started in, after any change that is under way.</summary>
public sealed class TaskEnterInitialScene : Task
{
    [Inject] private readonly Kernel _kernel = null!;
    [Inject] private readonly KernelSettings _settings = null!;

    protected override void DoStart() => StartRoutine(Enter());

    private IEnumerator Enter()
    {
        while (_kernel.changingMainScene) yield return null;
        _kernel.EnterScene(_settings.initialSceneId);
        while (_kernel.changingMainScene) yield return null;
        Complete();
    }
}

/// <summary>Closes a scene, if it is open, and frees what it held.</summary>
public sealed class TaskUnloadScene : Task
{
    public string sceneName { get; set; } = "";

    protected override void DoStart()
    {
        var wasOpen = World.Scenes.IsOpen(sceneName);
        World.Scenes.Close(sceneName);
        Complete();
        if (wasOpen) StartRoutine(CleanUp());
    }

    private static IEnumerator CleanUp()
    {
        yield return Wait.EndOfFrame;
        GC.Collect();
    }
}
