using System.Collections;
using Autofac;
using Pax.Engine;

namespace Torvane.Pax.TaskService;

/// <summary>Runs routines for whoever is no component. Each who asks for it gets his own, and stops only what he started.</summary>
public interface ITaskService
{
    Routine StartTask(IEnumerator routine);

    /// <summary>For a routine that waits for another one.</summary>
    IEnumerator StartAndWait(IEnumerator routine);
    void StopTask(Routine task);
    void StopAllTasks();
}

public sealed class TaskService(World world) : ITaskService, IDisposable
{
    public Routine StartTask(IEnumerator routine) => world.Routines.Start(routine, this);
    public IEnumerator StartAndWait(IEnumerator routine) { yield return StartTask(routine); }
    public void StopTask(Routine task) => task.Stop();
    public void StopAllTasks() => world.Routines.StopAll(this);
    public void Dispose() => StopAllTasks();
}

public sealed class TaskServiceInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<TaskService>().As<ITaskService>();
}
