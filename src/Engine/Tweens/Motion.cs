namespace Pax.Engine;

/// <summary>
/// Something that changes over time by itself: a <see cref="Tween"/> or a <see cref="Sequence"/> of them. It starts on the
/// next update of the tweens, so whoever was handed one may still add to it.
/// </summary>
public abstract class Motion
{
    private TaskCompletionSource? _ended;
    private Action? _onComplete;
    private Action? _onStep;
    private Action<bool>? _onEnd;
    private bool _isCompleting;

    private protected Motion(World world, object? target, string? id)
    {
        World = world;
        Target = target;
        Id = id;
    }

    /// <summary>All motions of a target, or of an id, can be ended together.</summary>
    public object? Target { get; private set; }
    public string? Id { get; private set; }

    /// <summary>Neither completed nor killed yet.</summary>
    public bool IsActive { get; private set; } = true;
    public bool IsComplete { get; private set; }
    public abstract float Duration { get; }

    /// <summary>Done when it ends, either way. Whoever awaits it goes on in the next frame.</summary>
    public Task Ended => (_ended ??= NewEnding()).Task;

    private protected World World { get; }
    internal bool HasStarted { get; private set; }
    internal float Elapsed { get; private set; }

    public Motion For(object? target, string? id = null)
    {
        (Target, Id) = (target, id ?? Id);
        return this;
    }

    public Motion OnComplete(Action call) { _onComplete += call; return this; }

    /// <summary>After each step, once all values of that step are set.</summary>
    public Motion OnStep(Action call) { _onStep += call; return this; }

    /// <summary>At the end either way: true when completed, false when killed. Let go here of what was locked.</summary>
    public Motion OnEnd(Action<bool> call)
    {
        if (IsActive) _onEnd += call; else call(IsComplete);
        return this;
    }

    /// <summary>Ends it where it is; no callback runs but <see cref="OnEnd"/>.</summary>
    public void Kill()
    {
        if (IsActive) End(completed: false);
    }

    /// <summary>Jumps to the end; all callbacks that remain run, in order.</summary>
    public void Complete()
    {
        // One of its own calls may ask for the end again.
        if (!IsActive || _isCompleting) return;
        _isCompleting = true;
        MoveTo(Duration, finish: true);
        _isCompleting = false;
    }

    internal void Advance(float seconds) => MoveTo(Elapsed + seconds, finish: false);

    internal void MoveTo(float elapsed, bool finish)
    {
        var duration = Duration;
        var isFirst = !HasStarted;
        var isLast = finish || elapsed >= duration;
        (HasStarted, Elapsed) = (true, isLast ? duration : Math.Max(0, elapsed));
        try
        {
            if (isFirst) Begin();
            Apply();
        }
        catch (Exception exception) { World.Log.Error(exception, "Tween"); }
        if (!IsActive) return;
        Tell(_onStep);
        if (isLast && IsActive && Elapsed >= Duration) End(completed: true);
    }

    private protected void Tell(Action? calls) => World.Log.Tell(calls, static call => call(), "Tween");

    private protected virtual void Begin() { }

    /// <summary>Sets everything as it is at <see cref="Elapsed"/>.</summary>
    private protected abstract void Apply();

    private protected virtual void KillParts() { }

    internal virtual void KillPartsOf(object? target, string? id, bool complete) { }

    private void End(bool completed)
    {
        IsActive = false;
        IsComplete = completed;
        World.Tweens.Forget(this);
        KillParts();
        if (completed) Tell(_onComplete);
        // Nothing is captured: that would allocate at the end of each motion, though hardly anybody listens.
        World.Log.Tell(_onEnd, completed ? static call => call(true) : static call => call(false), "Tween");
        _ended?.TrySetResult();
    }

    private TaskCompletionSource NewEnding()
    {
        var ending = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        if (!IsActive) ending.SetResult();
        return ending;
    }
}

/// <summary>One value on its way from here to there. Where it starts is read when it begins, unless given.</summary>
public sealed class Tween : Motion
{
    private readonly Action<float> _set;
    private readonly Action _begin;
    private readonly float _seconds;
    private Func<float, float> _ease = Engine.Ease.QuadOut;

    internal Tween(World world, object? target, float seconds, Action begin, Action<float> set) : base(world, target, null)
    {
        _seconds = seconds;
        _begin = begin;
        _set = set;
    }

    public override float Duration => _seconds;

    public Tween Ease(Func<float, float> ease)
    {
        _ease = ease;
        return this;
    }

    private protected override void Begin() => _begin();

    // The last step lands exactly on the end: an ease may miss 1 by a rounding error.
    private protected override void Apply() => _set(Elapsed >= _seconds ? MathF.Round(_ease(1), 4) : _ease(Elapsed / _seconds));
}
