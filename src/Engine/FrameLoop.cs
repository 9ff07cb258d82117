using System.Collections.Concurrent;

namespace Pax.Engine;

/// <summary>
/// Brings awaits and other threads back to the frame. What is awaited here continues at the start of a later frame, on the
/// thread that steps the world.
/// </summary>
public sealed class FrameLoop(World world) : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> _posted = new();
    private List<Waiting> _waiting = [];
    private List<Waiting> _checked = [];
    private Task _beside = Task.CompletedTask;
    private bool _isEnd;

    private readonly record struct Waiting(
        TaskCompletionSource Source, double Due, long Frame, Func<bool>? Until, CancellationToken Owner);

    /// <summary>Any thread may hand over an action for the next frame.</summary>
    public void Post(Action action) => _posted.Enqueue((static call => ((Action)call!)(), action));

    public override void Post(SendOrPostCallback call, object? state) => _posted.Enqueue((call, state));

    /// <summary>The next frame. With an owner's lifetime the await ends with it, and its `finally` runs.</summary>
    public Task NextFrame(CancellationToken owner = default) => Wait(0, null, owner);

    public Task Seconds(double seconds, CancellationToken owner = default) => Wait(seconds, null, owner);

    public Task Until(Func<bool> condition, CancellationToken owner = default) => Wait(0, condition, owner);

    /// <summary>Computes beside the frames what would hold one up.</summary>
    public Task<T> Beside<T>(Func<T> work)
    {
        var task = Task.Run(work);
        _beside = Task.WhenAll(_beside, task);
        return task;
    }

    /// <summary>Whatever became of it: whoever awaits it hears that.</summary>
    internal void WaitForWorkBeside()
    {
        ((IAsyncResult)_beside).AsyncWaitHandle.WaitOne();
        _beside = Task.CompletedTask;
    }

    /// <summary>Starts an async piece of work that nobody awaits; a failure is logged, an ended owner is not one.</summary>
    public void Start(Func<Task> work)
    {
        using (Enter()) _ = Guard(work);
    }

    /// <summary>No async void: whoever calls from outside, as a test does, would wait for its end.</summary>
    private async Task Guard(Func<Task> work)
    {
        try { await work(); }
        catch (OperationCanceledException) { }
        catch (Exception exception) { Failed(exception, "Work of its own"); }
    }

    /// <summary>What is done only as the game ends, as a file to be written, finds nobody left to tell: that is no failure.</summary>
    private void Failed(Exception exception, string work)
    {
        if (!_isEnd || exception is not ObjectDisposedException) world.Log.Error(exception, work);
    }

    /// <summary>Within this scope, awaits come back to this loop.</summary>
    public Scope Enter() => new(this);

    public readonly struct Scope : IDisposable
    {
        private readonly SynchronizationContext? _before = Current;
        internal Scope(FrameLoop loop) => SetSynchronizationContext(loop);
        public void Dispose() => SetSynchronizationContext(_before);
    }

    /// <summary>The scenes are about to go.</summary>
    internal void BeginEnd() => _isEnd = true;

    internal void Run()
    {
        for (var count = _posted.Count; count > 0 && _posted.TryDequeue(out var next); count--)
        {
            try { next.Call(next.State); }
            catch (Exception exception) { Failed(exception, "Posted action"); }
        }
        (_waiting, _checked) = (_checked, _waiting);
        foreach (var waiting in _checked) Check(waiting);
        _checked.Clear();
    }

    /// <summary>From outside, whatever follows the await would run beside the frames, on a thread of its own.</summary>
    private Task Wait(double seconds, Func<bool>? until, CancellationToken owner)
    {
        if (Current != this) throw new InvalidOperationException("Nobody outside a frame can wait for one: begin with Start or Enter");
        var source = new TaskCompletionSource();
        _waiting.Add(new Waiting(source, world.Clock.Time + seconds, world.Clock.Frame, until, owner));
        return source.Task;
    }

    /// <summary>At the end all is gone that a condition could look at. Whose owner went is still told.</summary>
    private void Check(Waiting waiting)
    {
        try
        {
            if (waiting.Owner.IsCancellationRequested) waiting.Source.SetCanceled(waiting.Owner);
            else if (!_isEnd && world.Clock.Frame > waiting.Frame && world.Clock.Time >= waiting.Due && waiting.Until?.Invoke() != false)
                waiting.Source.SetResult();
            else _waiting.Add(waiting);
        }
        catch (Exception exception) { waiting.Source.TrySetException(exception); }
    }
}
