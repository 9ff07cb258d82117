using Autofac;
using Pax.Engine;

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

/// <summary>A step of the start that sets up the interface.</summary>
public sealed class TaskInitializeUi : Core.InstantTask
{
    [Inject] private readonly UISystem _uiSystem = null!;

    protected override void Do() => _uiSystem.Initialize();
}
