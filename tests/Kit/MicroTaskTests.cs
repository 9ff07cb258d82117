/*
 * Exercises one-shot tasks, their coroutine variant and the service that groups coroutines.
 * Callbacks and coroutines append words to _seen, so its final content shows both what ran and in
 * which order. The test framework creates a new instance for each test, so the list starts empty.
 * Coroutines get past a yield only when the world is stepped or played.
 */
using System.Collections;
using Autofac;
using Pax.Engine;
using Torvane.Kernel.Tasking;
using Torvane.Pax.TaskService;

namespace Pax.Tests.Kit;

public class MicroTaskTests
{
    private readonly List<string> _seen = [];

    /// <summary>
    /// Has no behaviour of its own; it is the component that the coroutine tasks run on.
    /// </summary>
    private sealed class Host : Component;

    [Fact]
    public void Callbacks_after_a_task_run_in_order_unless_the_task_fails()
    {
        var task = new MicroTask(() => _seen.Add("work")).Then(() => _seen.Add("a")).Then(() => _seen.Add("b"));
        task.Run();
        // The second Run must add nothing, which is why "work", "a" and "b" are expected once.
        task.Run();
        // The exception ends up in the failure callback instead of leaving Run, and the Then
        // callback is skipped.
        new MicroTask(() => throw new InvalidOperationException(), _ => _seen.Add("no")).Then(() => _seen.Add("c")).Run();
        Assert.Equal(["work", "a", "b", "no"], _seen);
    }

    [Fact]
    public void Callbacks_after_a_coroutine_task_run_when_the_coroutine_has_ended_unless_it_fails()
    {
        using var world = new World();
        world.Scenes.Add("Scene", scene => scene.Add<Host>());
        var host = world.Scenes.Load("Scene")!.Get<Host>()!;

        new CoroutineMicroTask(host, Work).Then(() => _seen.Add("then")).Run();
        new CoroutineMicroTask(host, FailingWork, failure => _seen.Add($"{failure}")).Then(() => _seen.Add("never")).Run();
        world.Step(0.02f);
        // "no network" comes first because FailingWork fails before its first yield, while Work
        // logs only after the step.
        Assert.Equal(["no network", "work", "then"], _seen);

        // Each task runs only once. If the component of a task is destroyed, the task fails.
        _seen.Clear();
        var task = new CoroutineMicroTask(host, Work);
        task.Run();
        task.Run();
        world.Step(0.02f);
        world.Step(0.02f);
        host.Object.Destroy();
        new CoroutineMicroTask(host, Work, _ => _seen.Add("no host")).Then(() => _seen.Add("never")).Run();
        world.Step(0.02f);
        Assert.Equal(["work", "no host"], _seen);

        IEnumerator Work(Action<object> fail)
        {
            yield return null;
            _seen.Add("work");
        }

        IEnumerator FailingWork(Action<object> fail)
        {
            fail("no network");
            yield return null;
        }
    }

    [Fact]
    public void Each_task_service_stops_only_its_own_coroutines()
    {
        using var world = new World();
        using var services = Services.Build(world, builder => builder.RegisterModule<TaskServiceInstaller>());
        var mine = services.Resolve<ITaskService>();
        var yours = services.Resolve<ITaskService>();
        mine.StartTask(Say("mine"));
        // The outer coroutine waits for an inner one, so stopping the tasks of the other service
        // must spare both levels.
        yours.StartTask(yours.StartAndWait(Say("yours")));
        mine.StopAllTasks();
        world.Play(0.5);
        Assert.Equal(["yours"], _seen);

        IEnumerator Say(string word)
        {
            yield return null;
            _seen.Add(word);
        }
    }
}
