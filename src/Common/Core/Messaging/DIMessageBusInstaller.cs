using Autofac;
using Pax.Engine;
using Torvane.Kernel;

namespace Torvane.Messaging;

public sealed class DIMessageBusInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(services => new MessageBus(services.Resolve<World>().Log)).AsSelf().As<IMessageBus>().SingleInstance();
        builder.Register(services => new MessageBusController(services.Resolve<MessageBus>(), services.Resolve<World>().Log))
            .As<IMessageBusGlobalSubscriber>().SingleInstance().ExternallyOwned();
    }
}
