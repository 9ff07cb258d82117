using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Pax.Engine;

/// <summary>A component that lives each frame, before routines and tweens.</summary>
public interface IFrame { void OnFrame(float seconds); }

/// <summary>A component that has the last word of a frame, after tweens and before layout.</summary>
public interface ILateFrame { void OnLateFrame(float seconds); }

/// <summary>A part of a scene object: what it does or how it looks.</summary>
public abstract class Component
{
    private bool _enabled = true;
    private bool _started;

    /// <summary>The object it belongs to, for good.</summary>
    public SceneObject Object { get; internal set; } = null!;
    public World World => Object.World;
    public string Name => Object.Name;
    public bool IsDestroyed { get; private set; }

    /// <summary>Enabled, on an active object: only then it gets frames.</summary>
    public bool IsLive { get; private set; }

    public bool Enabled
    {
        get => _enabled;
        set { _enabled = value; UpdateLive(); }
    }

    /// <summary>Runs an iterator over the coming frames; it ends with this component.</summary>
    public Routine StartRoutine(IEnumerator steps) => World.Routines.Start(steps, this);
    public void StopRoutines() => World.Routines.StopAll(this);

    /// <summary>It stands on its object, its [Inject] members are filled; the objects around it may still be missing.</summary>
    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    protected virtual void OnDisabled() { }

    /// <summary>Before its first frame: by now every object of its scene exists.</summary>
    protected virtual void OnFirstFrame() { }
    protected virtual void OnDestroyed() { }

    internal void Create()
    {
        World.Guard(this, static c => c.OnCreated());
        UpdateLive();
    }

    internal void UpdateLive()
    {
        // Before it stands on an object it may be switched, but not live.
        var live = _enabled && !IsDestroyed && Object?.IsActive == true;
        if (live == IsLive) return;
        IsLive = live;
        if (live) World.Join(this, isNew: !_started); else World.Leave(this);
        World.Guard(this, live ? static c => c.OnEnabled() : static c => c.OnDisabled());
    }

    internal void FirstFrame()
    {
        if (_started || !IsLive) return;
        _started = true;
        World.Guard(this, static c => c.OnFirstFrame());
    }

    internal void Destroy()
    {
        if (IsDestroyed) return;
        IsDestroyed = true;
        UpdateLive();
        World.Routines.StopAll(this);
        World.Tweens.Kill(this);
        World.Guard(this, static c => c.OnDestroyed());
    }
}

public static class Existence
{
    /// <summary>False for null and for what was destroyed.</summary>
    public static bool Exists([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };
    public static bool Exists([NotNullWhen(true)] this SceneObject? thing) => thing is { IsDestroyed: false };
}
