namespace Pax.Engine;

/// <summary>
/// A movement with a name. A <see cref="Figure"/> takes a pose by it; any other object is moved by <see cref="Moves"/>.
/// </summary>
public sealed record Clip(string Name, float Seconds = 1)
{
    /// <summary>One of <see cref="Poses"/>, if it is not called like the clip.</summary>
    public string Pose { get => field ?? Name; init; }
    public bool Loops { get; init; }

    /// <summary>What plays after it: a clip, or <see cref="Usual"/>. Without one it stands at its end.</summary>
    public string? Next { get; init; }

    /// <summary>Whatever the object does when nobody asks for anything.</summary>
    public const string Usual = "";

    /// <summary>Gets the object and how far the clip is, from 0 to 1.</summary>
    public Action<SceneObject, float>? Moves { get; init; }

    /// <summary>The value that gives its pace, as "walk_speed", and the value at which it takes its seconds.</summary>
    public (string Value, float Normal)? Pace { get; init; }
    public ClipBehaviour[] Behaviours { get; init; } = [];
}

/// <summary>Does something whenever a clip runs. All objects with that clip share it.</summary>
public abstract class ClipBehaviour
{
    protected internal virtual void OnEnter(Animator animator) { }
    protected internal virtual void OnExit(Animator animator) { }

    /// <summary>Once a run: when it has played to its end or was left before. By then the next clip runs.</summary>
    protected internal virtual void OnEnd(Animator animator) { }
}

/// <summary>All that an object can play, shared by its copies. Without any value set it plays the first clip.</summary>
public sealed class ClipSet
{
    private readonly Dictionary<string, Clip> _clips = [];
    private readonly Dictionary<string, string> _triggers = [];
    private readonly List<(string Clip, (string Name, float Value)[] Values)> _usual = [];
    private readonly string? _first;

    public ClipSet(params Clip[] clips)
    {
        foreach (var clip in clips) _clips.Add(clip.Name, clip);
        _first = clips.FirstOrDefault()?.Name;
    }

    private ClipSet(ClipSet other)
    {
        _clips = new(other._clips);
        _triggers = other._triggers;
        _usual = other._usual;
        _first = other._first;
    }

    /// <summary>Plays for as long as all of the values stand so; the first such rule counts.</summary>
    public ClipSet While(string clip, params (string Name, float Value)[] values)
    {
        _usual.Add((clip, values));
        return this;
    }

    public ClipSet On(string trigger, string clip)
    {
        _triggers.Add(trigger, clip);
        return this;
    }

    /// <summary>The same, but with other clips under some of its names.</summary>
    public ClipSet With(IReadOnlyDictionary<string, Clip> others)
    {
        var changed = new ClipSet(this);
        foreach (var (name, clip) in others) changed._clips[name] = clip;
        return changed;
    }

    public Clip? Find(string clip) => _clips.GetValueOrDefault(clip);
    public string? ClipOf(string trigger) => _triggers.GetValueOrDefault(trigger);

    /// <summary>Whether any clip depends on the value.</summary>
    public bool Knows(string value) => _usual.Exists(rule => Array.Exists(rule.Values, needed => needed.Name == value));

    internal Clip? Usual(Animator animator)
    {
        foreach (var (clip, values) in _usual)
            if (Hold(values, animator)) return Find(clip);
        return _first is null ? null : Find(_first);
    }

    private static bool Hold((string Name, float Value)[] values, Animator animator)
    {
        foreach (var (name, value) in values)
            if (animator.GetFloat(name) != value) return false;
        return true;
    }
}
