using Autofac;
using Pax.Engine;
using torvane.json;
using Torvane.Core;
using Torvane.Core.Game.Base.Systems;
using Torvane.Core.Game.Funnel;
using Torvane.Frameworks.Assertion;
using Torvane.Messaging;
using Torvane.Online;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>A whole small game on the kit: it logs in, and opens one of its menus.</summary>
public static class ExampleGame
{
    public const string Name = "Example", Level = "ExampleLevel";
    private const int StoreOrder = 1000, LevelOrder = 500;

    /// <param name="menu">The first one; the navigation unless given.</param>
    public static void Start(World world, Func<string, HttpMessageHandler> makeServer, Func<ExampleUISystem, Menu>? menu = null)
    {
        world.Scenes.Add(Level, BuildLevel);
        world.Scenes.Add(Name, scene => Build(scene, makeServer, menu));
        var scene = world.Scenes.Load(Name)!;
        scene.Services!.Resolve<Core.Kernel>().Initialize(scene.FindChild("Boot")!.Get<TaskManager>()!);
    }

    private static void Build(SceneObject scene, Func<string, HttpMessageHandler> makeServer, Func<ExampleUISystem, Menu>? menu)
    {
        scene.Services = MakeServices(scene.World, makeServer);
        scene.Lifetime.Register(scene.Services.Dispose);
        scene.AddChild("Controller").Add<SceneController>();
        scene.AddChild("FrameRate").Add<SetupTargetFrameRate>();
        var screens = scene.AddChild("Store");
        screens.Add<Canvas>(canvas => (canvas.HasOwnOrder, canvas.Order) = (true, StoreOrder));
        screens.Add<iPadCanvasScaler>();
        Menu.Make<StorePopup>(screens).Initialize();
        scene.Services.Resolve<TestNotificationGenerator>().Begin();

        var gameplay = scene.AddChild("Gameplay").Add<ExampleGameplaySystem>();
        gameplay.UiSystem = scene.AddChild("UI").Add<ExampleUISystem>(ui => ui.FirstMenu = menu);
        var boot = scene.AddChild("Boot").Add<TaskManager>();
        var login = boot.AddTask<TaskLoginOrRegister>();
        var warehouses = boot.AddTask<TaskInitWarehouses>(after: [login]);
        var store = boot.AddTask<TaskInitNativeInApps>(after: [login]);
        boot.AddTask<TaskStartExmapleGameplay>(after: [warehouses, store], prepare: task => task.GameplaySystem = gameplay);

        // What disagrees with the server starts anew from its data.
        var restart = scene.Services.Resolve<RestartManager>().restartTasks = scene.AddChild("Restart").Add<TaskManager>();
        var stop = restart.AddTask<TaskStopWebCallEngine>();
        var stopBoot = restart.AddTask<TaskStopKernel>(after: [stop]);
        restart.AddTask<TaskStartKernel>(after: [stopBoot]);
    }

    private static Services MakeServices(World world, Func<string, HttpMessageHandler> makeServer)
    {
        var server = CoreServerSettings.Read(world);
        return Services.Build(world, builder =>
        {
            builder.RegisterModule(new DIKernelInstaller(new KernelSettings
            {
                scenes =
                [
                    new() { id = 0, sceneName = Name, sceneControllerName = "Controller" },
                    new() { id = 2, sceneName = Level, loadType = SceneModel.LOAD_TYPE.ADDITIVE_SYNC },
                ],
            }, new GameSettings()));
            builder.RegisterModule(new DITaskManagerInstaller(new TaskManagerSettings()));
            builder.RegisterModule<DIMessageBusInstaller>();
            builder.RegisterModule<DIJsonInstaller>();
            builder.RegisterModule(new DiAssertionSystemInstaller(new AssertionSystemSettings()));
            builder.RegisterType<SilentAnalytics>().As<IAnalyticsProvider>().SingleInstance();
            builder.RegisterModule(new DICoreServerInstaller(server, makeServer(server.serverHash)));
            builder.RegisterModule(new DIInAppInstaller(new InAppSettings()));
            builder.RegisterModule<DISalesInstaller>();
            builder.RegisterType<MarbleStore>().AsSelf().As<IStore>().SingleInstance();
            builder.RegisterInstance(new FunnelSettings());
            builder.RegisterType<FunnelSystem>().SingleInstance();
            builder.RegisterType<RestartManager>().AsSelf().As<ITickable>().SingleInstance();
            builder.RegisterType<FilteredInputModule>().SingleInstance();
            builder.RegisterType<VideoAdSystem>().SingleInstance();
            builder.RegisterType<ExampleFilm>().As<IVideoAdProvider>().SingleInstance();
            builder.RegisterModule(new DINotificationsInstaller(new ReminderSettings([], [])));
            builder.RegisterType<TestNotificationGenerator>().SingleInstance();
            builder.RegisterModule<KitModule>();
            builder.RegisterType<ExampleStaticModel>().As<IKitStaticModel>().As<IGameStaticModel>().AsSelf().SingleInstance();
            builder.Register(services => services.Resolve<ExampleStaticModel>().inApps);
        });
    }

    /// <summary>Lies over the example until it is left.</summary>
    private static void BuildLevel(SceneObject scene)
    {
        scene.Add<Canvas>(canvas => (canvas.HasOwnOrder, canvas.Order) = (true, LevelOrder));
        scene.Add<iPadCanvasScaler>();
        var ui = new Layout(scene);
        ui.Curtain(ui.Label("Title", TextStyle.Logo, "Level"), ExampleParts.Button(ui, "LeaveButton", "Back", () => scene.World.Scenes.Close(Level)));
    }
}

/// <summary>Its products have the columns that the marble store reads.</summary>
public sealed class ExampleStaticModel(World world, IJsonSystem json, IAnalyticsProvider analytics) : KitStaticModel(world, json, analytics)
{
    public override ITable<PaxInAppStaticModel> inApps { get; } = new Table<PaxInAppStaticModel>();
}

/// <summary>Lives only while it is played.</summary>
public sealed class ExampleGameplaySystem : Component, IFrame
{
    public ExampleUISystem UiSystem { get; set; } = null!;
    public bool IsInitialized { get; private set; }
    public bool IsPlaying { get; set; }

    /// <summary>Again after a restart.</summary>
    public void Initialize()
    {
        if (IsInitialized) UiSystem.Dispose();
        UiSystem.Initialize();
        IsInitialized = true;
    }

    public void Pause() => IsPlaying = false;
    public void Resume() => IsPlaying = true;
    public void OnFrame(float seconds) => Tick(seconds);

    public void Tick(float deltaTime)
    {
        if (IsPlaying) UiSystem.Tick(deltaTime);
    }
}

public sealed class TaskStartExmapleGameplay : InstantTask
{
    [Inject] private readonly BuildingSystem _buildingSystem = null!;

    public ExampleGameplaySystem GameplaySystem { get; set; } = null!;

    protected override void Do()
    {
        _buildingSystem.Init();
        GameplaySystem.Initialize();
        GameplaySystem.IsPlaying = true;
    }
}

/// <summary>The example speaks English only.</summary>
internal static class ExampleParts
{
    private static readonly Dictionary<string, string> s_icons = new()
    {
        ["gold"] = "money", ["gems"] = "gem", ["wood"] = "treehouse", ["LEASH"] = "hand", ["COLLAR"] = "bell", ["BOOTS"] = "coat",
        ["ROPE"] = "toys", ["BELL"] = "bell", ["BISCUIT"] = "snacks",
    };

    public static ButtonBase Button(Layout ui, string name, string text, Action onClick, Tone tone = Tone.Blue) =>
        ui.Button<ButtonBase>(name, onClick, tone, ui.Label("Text", TextStyle.SmallButton, text));

    public static Popup Popup(Layout ui, string title, string icon, params Component[] parts)
    {
        var popup = ui.Popup(PopupPlace.Middle, "", icon, parts);
        popup.Title.Text = title;
        return popup;
    }

    public static string? IconOf(string thing) => s_icons.GetValueOrDefault(thing);

    public static Body? FigureOf(string character) => character switch
    {
        "PUPPY" => Pets.Of(PetKind.Small, 0),
        "DOG" => Pets.Of(PetKind.Dog, 0),
        _ => null,
    };
}
