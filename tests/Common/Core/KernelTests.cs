using System.Collections;
using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Kernel;
using Torvane.Messaging;
using Task = Torvane.Core.Task;

namespace Pax.Tests.Core;

public sealed class KernelTests : IDisposable
{
    private static readonly Action s_nothing = () => { };

    private readonly World _world = new();
    private readonly Services _services;
    private readonly Kernel _kernel;
    private readonly SceneObject _boot;
    private readonly List<string> _seen = [];
    private readonly List<string> _problems = [];

    /// <summary>Extra work for the tasks of a scene. The keys are names such as "Game enter" and "Game exit".</summary>
    private readonly Dictionary<string, Action> _work = [];
    private bool _gameFailsToLoad;

    public KernelTests()
    {
        _world.Log.Line += (level, text) => { if (level != LogLevel.Info) _problems.Add(text); };
        _services = Services.Build(_world, builder =>
        {
            builder.RegisterModule(new DIMessageBusInstaller());
            builder.RegisterModule(new DITaskManagerInstaller(new()));
            builder.RegisterModule(new DIKernelInstaller(
                new() { scenes = [new() { id = 0, sceneName = "Boot" }, Scene(1, "Game"), Scene(2, "Other")] }, new()));
        });
        _kernel = _services.Resolve<Kernel>();
        _world.Scenes.Add("Boot", scene => scene.Services = _services);
        _world.Scenes.Add("Game", BuildScene);
        _world.Scenes.Add("Other", BuildScene);
        _boot = _world.Scenes.Load("Boot")!;
    }

    public void Dispose() => _world.Dispose();

    private sealed class Step : Task
    {
        public Action Work { get; set; } = s_nothing;
        public float Seconds { get; set; }

        protected override void DoStart()
        {
            Work();
            StartRoutine(Finish());
        }

        private IEnumerator Finish()
        {
            if (Seconds > 0) yield return Wait.Seconds(Seconds);
            Complete();
        }
    }

    [Fact]
    public void Start_up_tasks_run_in_their_order_in_the_scene_but_never_before_the_tasks_on_which_they_depend()
    {
        var graph = Graph(_boot, "Graph");
        var shop = AddStep(graph, "shop");
        var login = AddStep(graph, "login");
        login.MaxProgress = 3;
        shop.dependencies = [null, login];
        AddStep(graph, "news", after: [login], isBoot: false).Seconds = 9;

        graph.StartTasks();
        Assert.Equal(["login", "news"], _seen);
        Assert.Equal((0.75f, false), (graph.GetBootProgress(), graph.bootCompleted));

        _world.Play(0.1);
        Assert.Equal(["login", "news", "shop"], _seen);
        Assert.Equal((1, true), (graph.GetBootProgress(), graph.bootCompleted));
    }

    [Fact]
    public void Stopped_start_up_tasks_do_no_more_work_and_begin_anew_at_the_next_start()
    {
        var graph = Graph(_boot, "Graph");
        var slow = AddStep(graph, "slow");
        slow.Seconds = 1;
        AddStep(graph, "once").dontRunAgain = true;
        AddStep(graph, "last", after: [slow]);

        graph.StartTasks();
        _world.Play(0.5);
        graph.StopTasks();
        _world.Play(1);
        Assert.Equal(["slow"], _seen);
        Assert.False(graph.bootCompleted);

        graph.StartTasks();
        _world.Play(1.5);
        Assert.Equal(["slow", "slow", "last"], _seen);
        Assert.True(graph.bootCompleted);
    }

    [Fact]
    public void A_scene_that_fails_to_load_sends_a_StartFailedEvent()
    {
        var failures = new List<string>();
        _services.Resolve<IMessageBusGlobalSubscriber>().Subscribe<StartFailedEvent>(failure => failures.Add(failure.Task));
        _kernel.Initialize(Graph(_boot, "Boot tasks"));
        _gameFailsToLoad = true;
        _kernel.EnterScene(Scene(1, "Game", SceneModel.LOAD_TYPE.ADDITIVE_ASYNC));
        _world.Play(1);
        Assert.Equal(["Game"], failures);
    }

    [Fact]
    public void The_start_up_tasks_of_the_program_enter_the_game_scene_and_do_so_again_after_a_restart()
    {
        var boot = Graph(_boot, "Boot tasks");
        AddStep(boot, "splash").Work = () => _kernel.EnterScene(1);
        AddStep(boot, "shop").Seconds = 0.5f;

        _kernel.Initialize(boot);
        _world.Play(1);
        Assert.Equal(["shop", "Game enter"], _seen);
        Assert.Equal(("Game", false, "Game"), (_kernel.currentScene?.sceneName, _kernel.changingMainScene, _world.Scenes.Active));

        _kernel.EnterScene(2);
        _world.Play(1);
        Assert.Equal(["shop", "Game enter", "Game exit", "Other enter"], _seen);

        _seen.Clear();
        _kernel.StopTasks();
        _kernel.StartTasks();
        _world.Play(1);
        Assert.Equal(["shop", "Other exit", "Game enter"], _seen);
        Assert.Empty(_problems);
    }

    [Fact]
    public void No_other_change_of_scene_can_begin_until_the_new_scene_is_loaded()
    {
        _kernel.EnterScene(1);
        _kernel.EnterScene(2);
        Assert.Equal(["EnterScene ignored, already changing scene"], _problems);

        _work["Game enter"] = () => _kernel.EnterScene(2);
        _work["Other enter"] = () => Assert.True(_kernel.changingMainScene);
        _world.Play(1);
        Assert.Equal(["Game enter", "Game exit", "Other enter"], _seen);
        Assert.False(_kernel.changingMainScene);
        Assert.Single(_problems);
    }

    [Theory]
    [InlineData(SceneModel.LOAD_TYPE.ADDITIVE_SYNC)]
    [InlineData(SceneModel.LOAD_TYPE.ADDITIVE_ASYNC)]
    public void A_scene_that_has_failed_to_load_can_be_entered_again(SceneModel.LOAD_TYPE loadType)
    {
        var game = Scene(1, "Game", loadType);
        var curtain = new Curtain(_kernel, _seen);
        _gameFailsToLoad = true;
        _kernel.EnterScene(game, curtain);
        curtain.Finish();
        _world.Play(1);
        Assert.Contains("No such street", Assert.Single(_problems));
        Assert.Equal((false, false, "hide"), (_kernel.changingMainScene, _kernel.enterMainSceneLocked, _seen.Last()));

        _gameFailsToLoad = false;
        _kernel.EnterScene(game);
        _world.Play(1);
        Assert.Equal("Game enter", _seen.Last());
    }

    [Theory]
    [InlineData(0.05)]
    [InlineData(0.5)]
    public void A_cancelled_change_of_scene_can_begin_again(double seconds)
    {
        _kernel.EnterScene(1);
        _world.Play(seconds);
        _kernel.StopTasks();
        _kernel.EnterScene(1);
        _world.Play(1);
        Assert.Equal("Game enter", _seen.Last());

        _kernel.EnterScene(2);
        _world.Play(seconds);
        _kernel.RestartScene();
        _world.Play(1);
        Assert.Equal(("Game", "Game enter"), (_kernel.currentScene?.sceneName, _seen.Last()));
        Assert.Empty(_problems);
    }

    private sealed class Curtain(Kernel kernel, List<string> seen) : ILoadingScreen
    {
        public bool IsVisible { get; private set; }
        public float Progress { set => seen.Add($"{value}"); }

        public void Show()
        {
            IsVisible = true;
            seen.Add("show");
        }

        public void Hide() => seen.Add("hide");
        public void Finish() => kernel.MarksLoadingScreenAsShown();
    }

    [Fact]
    public void The_change_of_scene_begins_only_after_the_loading_screen_covers_the_window()
    {
        var curtain = new Curtain(_kernel, _seen);
        _kernel.EnterScene(1, curtain);
        _world.Play(1);
        Assert.Equal(["show"], _seen);

        curtain.Finish();
        _world.Play(1);
        Assert.Equal(["show", "0.5", "1", "Game enter", "hide"], _seen.Distinct());
    }

    [Theory]
    [InlineData(false, new[] { "Game enter", "hide", "Game exit", "Other enter" })]
    [InlineData(true, new[] { "Game enter", "Game exit", "Other enter", "hide" })]
    public void The_loading_screen_hides_after_a_change_of_scene_unless_the_next_change_uses_it_too(bool isUsedAgain, string[] seen)
    {
        var curtain = new Curtain(_kernel, _seen);
        _work["Game enter"] = () => _kernel.EnterScene(2, isUsedAgain ? curtain : null);
        _kernel.EnterScene(1, curtain);
        _world.Step(0.1f);
        _world.Step(0.1f);
        curtain.Finish();
        _world.Play(1);
        Assert.Equal(seen, _seen.Where(step => step.Contains("enter") || step.Contains("exit") || step == "hide"));
    }

    private static SceneModel Scene(int id, string name, SceneModel.LOAD_TYPE loadType = SceneModel.LOAD_TYPE.ADDITIVE_ASYNC) =>
        new() { id = id, sceneName = name, sceneControllerName = $"{name}Controller", loadType = loadType };

    private IEnumerable<float> BuildScene(SceneObject scene)
    {
        scene.Services = _services;
        for (var frame = 0; frame < 5; frame++) yield return 0.5f;
        if (_gameFailsToLoad) throw new InvalidOperationException("No such street");
        var controller = scene.AddChild($"{scene.Name}Controller").Add<SceneController>();
        controller.enterTasks = Graph(scene, "enter");
        controller.exitTasks = Graph(scene, "exit");
        foreach (var graph in new[] { controller.enterTasks, controller.exitTasks })
        {
            var name = $"{scene.Name} {graph.Name}";
            AddStep(graph, name).Work = () =>
            {
                _seen.Add(name);
                _work.GetValueOrDefault(name, s_nothing)();
            };
        }
    }

    private static TaskManager Graph(SceneObject parent, string name) => parent.AddChild(name).Add<TaskManager>();

    private Step AddStep(TaskManager graph, string name, Task?[]? after = null, bool isBoot = true) =>
        graph.AddTask<Step>(after, isBoot, step => step.Work = () => _seen.Add(name));
}
