using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class ResourcesEffectsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ResourcesEffectsService>().AsSelf().As<IResourcesEffectsService>().SingleInstance();
    }
}
