using System.Collections;
using Autofac;
using Pax.Engine;

namespace Torvane.Pax.TaskService;

/// <summary>
/// Runs coroutines for classes that aren't components. Each of these classes has its own instance, which stops only its own coroutines.
/// </summary>
public interface ITaskService
{
    Routine StartTask(IEnumerator routine);

    /// <summary>Returns a coroutine that starts another one and waits for its end.</summary>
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
