using Autofac;

namespace Torvane.UI;

/// <summary>Registers the <see cref="UISystem"/> of a scene, and the services that decide what a click or a drag does there.</summary>
public sealed class DIUIInstaller(UISystem uiSystem) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(uiSystem).As<UISystem>().ExternallyOwned();
        builder.RegisterType<FilteredInputModule>().SingleInstance();
        builder.RegisterType<PaxButtonShouldSendEventsService>().As<IButtonShouldSendEventsService>().SingleInstance();
    }
}
