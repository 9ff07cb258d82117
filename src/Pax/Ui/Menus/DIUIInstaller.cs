using Autofac;

namespace Torvane.UI;

/// <summary>A scene's interface, with what decides over its clicks.</summary>
public sealed class DIUIInstaller(UISystem uiSystem) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(uiSystem).As<UISystem>().ExternallyOwned();
        builder.RegisterType<FilteredInputModule>().SingleInstance();
        builder.RegisterType<PaxButtonShouldSendEventsService>().As<IButtonShouldSendEventsService>().SingleInstance();
    }
}
