using System.Collections;
using Autofac;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>What stands in front while a scene changes. It tells the kernel once it is shown.</summary>
public interface ILoadingScreen
{
    bool IsVisible { get; }
    float Progress { set; }
    void Show();
    void Hide();
}

/// <summary>Runs the boot and changes the main scene, one change at a time.</summary>
public sealed class Kernel(World world, KernelSettings settings)
{
    private TaskManager? _tasks;
    private Routine? _boot;
    private Routine? _change;
    private int _changes;
    private ILoadingScreen? _loadingScreen;
    private bool _hasEnteredScene;
    private bool _hasLoadingScreenFinishedShowing;

    /// <summary>The main scene that the game is in, or enters.</summary>
    public SceneModel? currentScene { get; private set; }
    public SceneModel? previousScene { get; private set; }
    public bool changingMainScene { get; private set; }

    /// <summary>From the start of a change until its scene is loaded; meanwhile no other may begin.</summary>
    public bool enterMainSceneLocked { get; private set; }

    /// <summary>Called once the first scene stands, with the graph that starts the game.</summary>
    public void Initialize(TaskManager bootTasks)
    {
        _tasks = bootTasks;
        currentScene = settings.GetSceneByName(world.Scenes.Active);
        if (currentScene is null)
            world.Log.Warning("The initial scene isn't defined in KernelSettings. Add it to fix the error.");
        StartTasks();
    }

    public void StartTasks()
    {
        world.Log.Info("#Kernel# Kernel initialized. Start tasks can now be started.");
        _boot?.Stop();
        _boot = world.Routines.Start(Boot(), this);
    }

    /// <summary>Also ends a change of scene that is under way: it would wait for ever for tasks that are stopped here.</summary>
    public void StopTasks()
    {
        _boot?.Stop();
        _change?.Stop();
        _tasks?.StopTasks();
        ControllerOf(currentScene)?.StopTasks();
    }

    public void EnterScene(int sceneId, ILoadingScreen? loadingScreen = null)
    {
        if (settings.GetSceneById(sceneId) is { } scene) EnterScene(scene, loadingScreen);
        else world.Log.Error($"The scene doesn't exist, id: {sceneId}");
    }

    public void EnterScene(SceneModel newScene, ILoadingScreen? loadingScreen = null)
    {
        if (newScene is { sceneControllerName: "", isAdditive: true })
        {
            world.Routines.Start(Load(newScene), this);
            return;
        }
        if (enterMainSceneLocked)
        {
            world.Log.Error("EnterScene ignored, already changing scene");
            return;
        }
        _change?.Stop();
        _change = world.Routines.Start(Change(newScene, loadingScreen), this);
    }

    /// <summary>Back to the scene before, also out of a change that is under way.</summary>
    public void RestartScene()
    {
        _change?.Stop();
        if (previousScene is not null) EnterScene(previousScene);
    }

    public void MarksLoadingScreenAsShown() => _hasLoadingScreenFinishedShowing = true;

    private IEnumerator Boot()
    {
        world.Log.Info("#Kernel# Starting kernel initial tasks.");
        _hasEnteredScene = false;
        _tasks?.StartTasks();
        while (_tasks is { bootCompleted: false }) yield return null;

        // A boot task may have entered the game already: its enter tasks must not start twice.
        if (changingMainScene || _hasEnteredScene) yield break;
        if (ControllerOf(currentScene) is { } controller) controller.Enter();
        else world.Log.Warning($"Unable to enter current scene from kernel: {currentScene?.sceneName} has no controller");
    }

    private IEnumerator Change(SceneModel newScene, ILoadingScreen? loadingScreen)
    {
        var change = ++_changes;
        _loadingScreen = loadingScreen;
        _hasLoadingScreenFinishedShowing = false;
        changingMainScene = enterMainSceneLocked = true;
        previousScene = currentScene;
        currentScene = newScene;
        try
        {
            // Whoever asked may be a task of the scene that is left: let it end first.
            yield return null;
            if (loadingScreen is { IsVisible: false })
            {
                loadingScreen.Show();
                while (!_hasLoadingScreenFinishedShowing) yield return null;
            }
            if (ControllerOf(previousScene) is { } left) yield return left.ExitAndWait();
            world.App.FreeMemory();
            if (!world.Scenes.IsOpen(newScene.sceneName)) yield return Load(newScene, loadingScreen);
            world.Scenes.Active = newScene.sceneName;

            enterMainSceneLocked = false;
            if (newScene.id != settings.initialSceneId)
            {
                _hasEnteredScene = true;
                if (ControllerOf(newScene) is { } entered) yield return entered.EnterAndWait();
            }
        }
        finally
        {
            newScene.loadProgress = 0;

            // An enter task may have begun the next change from in here; then the locks are its own, and so may be the screen.
            if (change == _changes) _hasLoadingScreenFinishedShowing = changingMainScene = enterMainSceneLocked = false;
            if (change == _changes || loadingScreen != _loadingScreen) loadingScreen?.Hide();
        }
    }

    private IEnumerator Load(SceneModel scene, ILoadingScreen? loadingScreen = null)
    {
        scene.loadProgress = 0;
        if (scene.isAsync)
        {
            var loading = world.Scenes.LoadOverFrames(scene.sceneName, alone: !scene.isAdditive);
            try
            {
                while (!loading.IsDone)
                {
                    scene.loadProgress = loading.Progress;
                    loadingScreen?.Progress = loading.Progress;
                    yield return null;
                }
                if (loading.HasFailed) _tasks?.OnFailed(scene.sceneName);
            }
            finally
            {
                // Given up half-way, it would pass for an open scene that has no controller.
                if (!loading.IsDone) world.Scenes.Close(scene.sceneName);
            }
        }
        else world.Scenes.Load(scene.sceneName, alone: !scene.isAdditive);
        scene.loadProgress = 1;
        loadingScreen?.Progress = 1;
    }

    /// <summary>Null if the scene has no controller, or isn't open.</summary>
    public SceneController? ControllerOf(SceneModel? scene) =>
        scene is { sceneControllerName: not "" and var name } ? world.Scenes.FindObject(name)?.Get<SceneController>() : null;
}

public sealed class DIKernelInstaller(KernelSettings kernelSettings, GameSettings gameSettings) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(kernelSettings);
        builder.RegisterInstance(gameSettings);
        builder.RegisterType<Kernel>().SingleInstance();
    }
}
