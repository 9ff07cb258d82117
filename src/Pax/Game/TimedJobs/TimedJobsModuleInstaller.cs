using Autofac;

namespace Torvane.TimedJobs;

/// <summary>Registers the system of jobs. The game has to register an <see cref="ITimedJobViewsPool"/> beside it.</summary>
public sealed class TimedJobsModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<TimedJobsSystem>().As<ITimedJobsSystem>().SingleInstance();
}
