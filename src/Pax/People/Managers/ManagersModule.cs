using Autofac;

namespace Torvane.Pax.People;

public sealed class ManagersModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ManagersService>().AsSelf().AsImplementedInterfaces().SingleInstance();
        builder.RegisterTypes(typeof(ManagersView), typeof(UIManagersAdapter)).SingleInstance();
        builder.RegisterInstance(new PeopleMind(ePaxPeopleType.MANAGER, ViewsAtStart: 0, () => new ManagerGraph()));
        builder.MenusFollow<IManagerService>((managers, tell) => managers.ManagersChanged += tell);
    }
}
