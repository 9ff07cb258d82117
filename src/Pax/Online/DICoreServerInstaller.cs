using Autofac;
using Pax.Engine;
using Torvane.Core;

namespace Torvane.Online;

/// <summary>The whole client of the game's server. The handler is the server inside the game, or the way to a real one.</summary>
public sealed class DICoreServerInstaller(CoreServerSettings settings, HttpMessageHandler server) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        settings.RefuseOpenServer();
        builder.RegisterInstance(settings);
        builder.Register(services => new Http(services.Resolve<World>(), server)).SingleInstance();
        builder.RegisterType<ServerTimeController>().AsSelf().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<WebCallJsonEngine>().As<IWebCallEngine>().SingleInstance();
        builder.RegisterTypes(typeof(WebCallJsonEngineEventsHandler), typeof(SessionGuard)).SingleInstance();
        builder.MakeAtStart<WebCallJsonEngineEventsHandler>();
        builder.MakeAtStart<SessionGuard>();
        builder.RegisterTypes(typeof(CallSecuritySigner), typeof(GenericDownloader), typeof(DeviceIdentifiers), typeof(CallGeoIp),
            typeof(CallUserController), typeof(RankingController), typeof(UserController), typeof(ServerCallDebugModel)).SingleInstance();

        // Each scope has its own, so that calls of a scene find the services of that scene.
        builder.RegisterType<CallFactory>().InstancePerLifetimeScope();

        // The game may bring its own of these, before or after.
        builder.RegisterInstance(new RankingSettings()).PreserveExistingDefaults();
        builder.Register(services => new ConsentInformation(services.Resolve<World>(), isRequired: !settings.IsInsideTheGame))
            .SingleInstance().PreserveExistingDefaults();
        builder.RegisterType<AndroidAuthenticationSystem>().As<IAuthenticationSystem>().SingleInstance()
            .PreserveExistingDefaults();
        if (settings.IsSignInForced) builder.RegisterType<EditorAuthenticationSystem>().As<IAuthenticationSystem>().SingleInstance();
        builder.RegisterType<ComputerAccounts>().As<IPlatformAccounts>().SingleInstance().PreserveExistingDefaults();
        builder.RegisterDecorator<SafeAnalytics, IAnalyticsProvider>();
        builder.RegisterType<UserModel>().SingleInstance().PreserveExistingDefaults();
        builder.RegisterType<GameStaticModel>().As<IGameStaticModel>().SingleInstance().PreserveExistingDefaults();
        builder.RegisterType<GameDynamicModel>().As<IGameDynamicModel>().SingleInstance().PreserveExistingDefaults();
    }
}
