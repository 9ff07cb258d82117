using Autofac;

namespace Torvane.TimedJobs;

/// <summary>The views of the jobs come from whoever shows them.</summary>
public sealed class TimedJobsModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<TimedJobsSystem>().As<ITimedJobsSystem>().SingleInstance();
}
