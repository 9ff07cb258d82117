using Autofac;
using Pax.Engine;
using Torvane.Core;

namespace Torvane.Online;

/// <summary>Registers the client of the game's server.</summary>
/// <param name="server">Answers the HTTP requests: the server inside the game, or a handler that sends them over the network.</param>
public sealed class DICoreServerInstaller(CoreServerSettings settings, HttpMessageHandler server) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        settings.ThrowIfServerIsUnprotected();
        builder.RegisterInstance(settings);
        builder.Register(services => new Http(services.Resolve<World>(), server)).SingleInstance();
        builder.RegisterType<ServerTimeController>().AsSelf().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<WebCallJsonEngine>().As<IWebCallEngine>().SingleInstance();
        builder.RegisterTypes(typeof(WebCallJsonEngineEventsHandler), typeof(SessionGuard)).SingleInstance();
        builder.MakeAtStart<WebCallJsonEngineEventsHandler>();
        builder.MakeAtStart<SessionGuard>();
        builder.RegisterTypes(typeof(CallSecuritySigner), typeof(GenericDownloader), typeof(DeviceIdentifiers), typeof(CallGeoIp),
            typeof(CallUserController), typeof(RankingController), typeof(UserController), typeof(ServerCallDebugModel)).SingleInstance();

        // Each scope has its own factory, so that calls which a scene creates get the services of that scene.
        builder.RegisterType<CallFactory>().InstancePerLifetimeScope();

        // Defaults. The game may register its own services in place of these, before or after this module.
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
