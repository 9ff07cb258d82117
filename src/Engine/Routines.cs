using System.Collections;

namespace Pax.Engine;

/// <summary>What a routine may yield besides null (a frame), an iterator or another routine. It can be used again.</summary>
public sealed class Wait
{
    internal double ForSeconds { get; private init; }
    internal Func<bool>? Condition { get; private init; }

    /// <summary>After this frame's layout, when sizes are final.</summary>
    public static readonly Wait EndOfFrame = new();
    public static Wait Seconds(double seconds) => new() { ForSeconds = seconds };
    public static Wait Until(Func<bool> condition) => new() { Condition = condition };
}

/// <summary>An iterator that goes on over the frames.</summary>
public sealed class Routine
{
    private readonly World _world;
    private readonly Stack<IEnumerator> _steps = new();
    private double _due;
    private long _since;
    private bool _isStepping;

    private readonly Action? _failed;

    internal Routine(World world, IEnumerator steps, object? owner, Action? failed)
    {
        _failed = failed;
        _world = world;
        _steps.Push(steps);
        Owner = owner;
    }

    public bool IsRunning { get; private set; } = true;
    internal object? Owner { get; }
    internal object? WaitsFor { get; private set; }

    /// <summary>Ends it, and the routine it waits for. Its `finally` blocks run.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        End();
        if (!_isStepping) CleanUp();
    }

    internal bool MayGoOn => _world.Clock.Frame > _since && WaitsFor switch
    {
        Routine other => !other.IsRunning,
        Wait { Condition: { } condition } => condition(),
        Wait => _world.Clock.Time >= _due,
        _ => true,
    };

    /// <summary>Goes on until it waits for something or ends.</summary>
    internal void Advance()
    {
        if (_isStepping) return;
        var hasFailed = false;
        _isStepping = true;
        try
        {
            while (IsRunning && TakeStep()) { }
        }
        catch (Exception exception)
        {
            _world.Log.Error(exception, "Routine");
            End();
            hasFailed = true;
        }
        _isStepping = false;
        if (!IsRunning) CleanUp();
        if (hasFailed) _world.Log.Tell(_failed, static call => call(), "The end of a routine");
    }

    private bool TakeStep()
    {
        var steps = _steps.Peek();
        if (!steps.MoveNext())
        {
            (_steps.Pop() as IDisposable)?.Dispose();
            if (_steps.Count > 0) return true;
            End();
            _world.Routines.GoOnAfter(this);
            return false;
        }
        WaitsFor = steps.Current;
        _since = _world.Clock.Frame;
        _due = _world.Clock.Time + ((WaitsFor as Wait)?.ForSeconds ?? 0);
        if (WaitsFor is not IEnumerator inner) return WaitsFor is Routine { IsRunning: false };
        _steps.Push(inner);
        return true;
    }

    private void End()
    {
        IsRunning = false;
        _world.Routines.Forget(this);
    }

    private void CleanUp()
    {
        (WaitsFor as Routine)?.Stop();
        while (_steps.TryPop(out var steps))
        {
            try { (steps as IDisposable)?.Dispose(); }
            catch (Exception exception) { _world.Log.Error(exception, "End of a routine"); }
        }
    }
}

/// <summary>All routines of a world. The first step of each runs inside <see cref="Start"/>.</summary>
public sealed class Routines(World world)
{
    private readonly LiveList<Routine> _running = new();

    /// <param name="failed">Called, after the log, when a step throws: whoever waits for the end would wait for ever.</param>
    public Routine Start(IEnumerator steps, object? owner = null, Action? failed = null)
    {
        var routine = new Routine(world, steps, owner, failed);
        _running.Add(routine);
        if (owner is Component { IsDestroyed: true } or SceneObject { IsDestroyed: true }) routine.Stop();
        else routine.Advance();
        return routine;
    }

    public void StopAll(object owner)
    {
        if (_running.Count == 0) return;
        foreach (var routine in _running)
            if (ReferenceEquals(routine.Owner, owner)) routine.Stop();
    }

    internal void Run()
    {
        foreach (var routine in _running)
            if (!ReferenceEquals(routine.WaitsFor, Wait.EndOfFrame) && MayGoOn(routine)) routine.Advance();
    }

    internal void RunEndOfFrame()
    {
        foreach (var routine in _running)
            if (routine.IsRunning && ReferenceEquals(routine.WaitsFor, Wait.EndOfFrame)) routine.Advance();
    }

    internal void Forget(Routine routine) => _running.Remove(routine);

    /// <summary>Whoever waited for a routine goes on in the same frame.</summary>
    internal void GoOnAfter(Routine ended)
    {
        foreach (var routine in _running)
            if (routine.IsRunning && ReferenceEquals(routine.WaitsFor, ended)) routine.Advance();
    }

    private bool MayGoOn(Routine routine)
    {
        if (!routine.IsRunning) return false;
        try { return routine.MayGoOn; }
        catch (Exception exception)
        {
            world.Log.Error(exception, "Condition of a routine");
            routine.Stop();
            return false;
        }
    }
}
