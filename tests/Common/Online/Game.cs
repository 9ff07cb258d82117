using Autofac;
using Pax.Engine;
using Pax.LocalServer;
using torvane.json;
using Torvane.Core;
using Torvane.Frameworks.Assertion;
using Torvane.Kernel;
using Torvane.Messaging;
using Torvane.Online;

namespace Pax.Tests.Online;

/// <summary>The client of the server without the rest of the game. It can log in and send calls.</summary>
public sealed class Game : IDisposable
{
    private readonly TaskManager _boot;
    private readonly bool _isRemote;

    /// <param name="server">Answers the calls. If it is null, the game's own server does.</param>
    /// <param name="folder">Folder for the game's files. If it is null, they are kept in memory.</param>
    /// <param name="more">Registers further services.</param>
    public Game(Func<World, HttpMessageHandler>? server = null, string? folder = null, CoreServerSettings? settings = null,
        Action<ContainerBuilder>? more = null)
    {
        World = new World(new WorldOptions { DataFolder = folder, LocalOffset = static _ => TimeSpan.FromHours(2), DeviceLanguage = "ca" });
        World.Log.Line += (level, text) => { if (level == LogLevel.Error) Errors.Add(text); };
        Settings = settings ?? CoreServerSettings.Read(World);
        var handler = server?.Invoke(World) ?? new GameServer(World, Settings.serverHash);
        _isRemote = handler is SocketsHttpHandler;
        Services = Services.Build(World, builder =>
        {
            builder.RegisterModule(new DIMessageBusInstaller());
            builder.RegisterModule(new DIJsonInstaller());
            builder.RegisterModule(new DITaskManagerInstaller(new()));
            builder.RegisterModule(new DIKernelInstaller(new(), new() { APP_VERSION = 1.5f }));
            builder.RegisterModule(new DiAssertionSystemInstaller(new()));
            builder.RegisterInstance(Events).As<IAnalyticsProvider>();
            builder.RegisterModule(new DICoreServerInstaller(Settings, handler));
            more?.Invoke(builder);
        });
        Bus = Services.Resolve<IMessageBusGlobalSubscriber>();
        Bus.Subscribe<LoginErrorEvent>(error => LoginError = error);
        World.Scenes.Add("Boot", scene => scene.Services = Services);
        Boot = World.Scenes.Load("Boot")!;
        _boot = Boot.Add<TaskManager>();
        _boot.AddTask<TaskLoginOrRegister>();
    }

    public World World { get; }
    public Services Services { get; }
    public SceneObject Boot { get; }
    public CoreServerSettings Settings { get; }
    public IMessageBusGlobalSubscriber Bus { get; }
    public SentEvents Events { get; } = [];
    public List<string> Errors { get; } = [];
    public LoginErrorEvent? LoginError { get; private set; }
    public bool IsLoggedIn => _boot.bootCompleted;
    public UserModel Player => Services.Resolve<UserModel>();

    public void Dispose()
    {
        Services.Dispose();
        World.Dispose();
    }

    public Game LogIn()
    {
        LoginError = null;
        _boot.StartTasks();
        Until(() => IsLoggedIn || LoginError is not null);
        return this;
    }

    public T Create<T>() where T : CallBase, new() => Services.Resolve<CallFactory>().Create<T>();

    /// <summary>Sends a call, and plays until the answer has come. Returns whether the call succeeded.</summary>
    public bool Send(CallBase call)
    {
        bool? isOk = null;
        call.Call(_ => isOk = true, _ => isOk = false);
        Until(() => isOk is not null);
        return isOk == true;
    }

    /// <summary>Plays until the condition is true. Fails the test after 20,000 frames.</summary>
    public void Until(Func<bool> isSo)
    {
        for (var frame = 0; !isSo(); frame++)
        {
            Assert.True(frame < 20_000, "The condition was still false after 20,000 frames");
            World.Step(0.005f);
            if (_isRemote) Thread.Sleep(1);
        }
    }
}
