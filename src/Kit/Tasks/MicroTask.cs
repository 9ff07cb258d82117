using System.Collections;
using Pax.Engine;

namespace Torvane.Kernel.Tasking;

/// <summary>Work that runs once, when <see cref="Run"/> is called, and actions that follow it.</summary>
public interface Promise
{
    void Run();

    /// <summary>
    /// Adds an action that runs after the work, and returns this same promise. Actions run in the order in which they were added, and only if the
    /// work succeeds.
    /// </summary>
    Promise Then(Action action);
}

/// <summary>
/// Completes its work before <see cref="Run"/> returns. An exception is passed to <paramref name="taskOnError"/>; if that is null, it reaches the
/// caller.
/// </summary>
public class MicroTask(Action taskToRun, Action<object>? taskOnError = null) : Promise
{
    private Action? _work = taskToRun;

    public virtual void Run() => SafeExecution();

    public Promise Then(Action action)
    {
        _work += action;
        return this;
    }

    protected void SafeExecution()
    {
        var work = _work;
        _work = null;
        try { work?.Invoke(); }
        catch (Exception failure) when (taskOnError is not null) { taskOnError(failure); }
    }
}

/// <summary>Runs its work on a new thread. The callbacks run there, too, so none of them may use the world or its objects.</summary>
public sealed class AsyncMicroTask(Action taskToRun, Action<object> taskOnError) : MicroTask(taskToRun, taskOnError)
{
    public override void Run() => new Thread(SafeExecution).Start();
}

/// <summary>
/// Runs its work as a coroutine of a component. The work reports an error through the callback that it receives. If the component is already
/// destroyed, the task fails. If it is destroyed later, the work stops and no callback is called.
/// </summary>
public sealed class CoroutineMicroTask(
    Component monob, Func<Action<object>, IEnumerator> taskToRun, Action<object>? taskOnError = null) : Promise
{
    private Func<Action<object>, IEnumerator>? _work = taskToRun;
    private Action? _thenAction;
    private bool _hasFailed;

    public void Run()
    {
        if (_work is not { } work) return;
        _work = null;
        if (monob.Exists()) monob.StartRoutine(Steps(work));
        else Fail(new InvalidOperationException($"{nameof(monob)}, which should run the task, is destroyed"));
    }

    public Promise Then(Action action)
    {
        _thenAction += action;
        return this;
    }

    private IEnumerator Steps(Func<Action<object>, IEnumerator> work)
    {
        yield return work(Fail);
        if (!_hasFailed) _thenAction?.Invoke();
    }

    private void Fail(object failure)
    {
        _hasFailed = true;
        if (taskOnError is null) throw new InvalidOperationException($"task failed: {failure}");
        taskOnError(failure);
    }
}
