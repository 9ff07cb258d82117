using System.Collections;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>Holds the tasks that the kernel runs when it enters or leaves a main scene.</summary>
public sealed class SceneController : Component
{
    public TaskManager? enterTasks { get; set; }
    public TaskManager? exitTasks { get; set; }

    public void Enter() => Start(enterTasks);
    public void Exit() => Start(exitTasks);
    public IEnumerator EnterAndWait() => StartAndWait(enterTasks);
    public IEnumerator ExitAndWait() => StartAndWait(exitTasks);

    public void StopTasks()
    {
        enterTasks?.StopTasks();
        exitTasks?.StopTasks();
    }

    private void Start(TaskManager? tasks)
    {
        StopTasks();
        tasks?.StartTasks();
    }

    private IEnumerator StartAndWait(TaskManager? tasks)
    {
        Start(tasks);
        while (tasks is { bootCompleted: false }) yield return null;
    }
}
