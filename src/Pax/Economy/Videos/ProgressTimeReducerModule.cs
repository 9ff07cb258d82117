using Autofac;

namespace Torvane.Pax.Economy;

public sealed class ProgressTimeReducerModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ProgressTimeReducerSystem>().AsSelf().As<IProgressTimeReducerSystem>().SingleInstance();
        builder.JoinAway<ProgressTimeReducerSystem>((system, seconds) => system.SimulationTick(seconds));
        builder.JoinSave<ProgressTimeReducerSystem>("progressTimeReducerPersistentModel",
            (system, root) => root.progressTimeReducerPersistentModel = system.GeneratePersistentData(),
            (system, root) => system.LoadPersistentData(root.progressTimeReducerPersistentModel));
    }
}
