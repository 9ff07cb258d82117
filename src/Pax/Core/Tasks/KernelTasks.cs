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

/// <summary>No call is answered any more. One that pays for something is waited for, as long as an answer may come.</summary>
public sealed class TaskStopWebCallEngine : Task
{
    private const double MostSeconds = 30;

    [Inject] private readonly IWebCallEngine _webEngine = null!;
    [Inject] private readonly RestartManager _restartManager = null!;

    protected override void DoStart() => StartRoutine(Stop());

    private IEnumerator Stop()
    {
        var end = World.Clock.RealTime + MostSeconds;
        while (_restartManager.isPaying && World.Clock.RealTime < end) yield return null;
        _webEngine.Stop();
        Complete();
    }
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

/// <summary>First of the boot. A development build may be held to a language of its own.</summary>
public sealed class TaskInitLocale : InstantTask
{
    [Inject] private readonly KernelSettings _kernelSettings = null!;

    protected override void Do()
    {
        dontRunAgain = true;
        if (!World.App.IsDevelopment || _kernelSettings.forcedLanguage == KernelSettings.LANGUAGE_CODE.DISABLED) return;
        if (!World.Texts.Switch($"{_kernelSettings.forcedLanguage}")) World.Log.Error("Local localization loading failed");
    }
}

/// <summary>Whoever reads a report of a crash knows whose game it was.</summary>
public sealed class TaskSetCrashReportUserID : InstantTask
{
    [Inject] private readonly UserModel userModel = null!;

    protected override void Do() => World.CrashReports.UserId = userModel.id_user;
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

    private IEnumerator CleanUp()
    {
        yield return Wait.EndOfFrame;
        World.App.FreeMemory();
    }
}
