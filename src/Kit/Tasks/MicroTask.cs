using System.Collections;
using Pax.Engine;

namespace Torvane.Kernel.Tasking;

/// <summary>Work that is to be run once, and what follows it.</summary>
public interface Promise
{
    void Run();

    /// <summary>Follow-ups run in order, and not at all when the work fails.</summary>
    Promise Then(Action action);
}

/// <summary>Runs at once. Without an error callback a failure reaches whoever runs it.</summary>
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

/// <summary>Runs on a thread of its own, callbacks included: none of them may touch the world.</summary>
public sealed class AsyncMicroTask(Action taskToRun, Action<object> taskOnError) : MicroTask(taskToRun, taskOnError)
{
    public override void Run() => new Thread(SafeExecution).Start();
}

/// <summary>
/// Runs over the frames of its host; without one it has failed. The work tells of a failure through the callback that it is given.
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
        else Fail(new InvalidOperationException("its host is gone"));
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
