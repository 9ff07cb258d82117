namespace Pax.Engine;

/// <summary>
/// Plays the clips of an object, one at a time, by the world's clock. What it is asked to play runs until a value changes
/// what the object usually does.
/// </summary>
public sealed class Animator : Component, IFrame
{
    private const float MostRounds = 1000;

    private readonly Dictionary<string, float> _values = [];
    private ClipSet _clips = new();
    private Clip? _usual;
    private bool _hasEnded;
    private float _pace = 1;

    /// <summary>The values stay when an object gets other clips, so whoever walks goes on walking.</summary>
    public ClipSet Clips
    {
        get => _clips;
        set
        {
            _clips = value;
            if (Object is not null) Restart();
        }
    }

    /// <summary>The one that runs, or stands at its end.</summary>
    public Clip? Clip { get; private set; }

    /// <summary>How long the clip has played at its own pace; one that loops goes on counting.</summary>
    public float Seconds { get; private set; }

    /// <summary>1 or more once the clip has played to its end.</summary>
    public float Progress => Clip is { Seconds: > 0 } ? Seconds / Clip.Seconds : 1;

    /// <summary>0 holds it still.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>From its start. A clip that is not there is logged, and nothing changes.</summary>
    public bool Play(string clip)
    {
        if (_clips.Find(clip) is not { } found)
        {
            World.Log.Error($"{Object.Path} has no animation {clip}");
            return false;
        }
        Change(found);
        return true;
    }

    /// <summary>Plays the clip that answers to it, or is called like it.</summary>
    public bool SetTrigger(string name) => Play(_clips.ClipOf(name) ?? name);

    public void Set(string name, bool value) => Set(name, value ? 1 : 0);

    public void Set(string name, float value)
    {
        if (GetFloat(name) == value) return;
        _values[name] = value;
        UpdatePace();
        var usual = _clips.Usual(this);
        if (usual is null || usual == _usual) return;
        _usual = usual;
        Change(usual);
    }

    public bool GetBool(string name) => GetFloat(name) != 0;
    public int GetInt(string name) => (int)GetFloat(name);
    public float GetFloat(string name) => _values.GetValueOrDefault(name);

    /// <summary>As it was at first: no value set, the first clip from its start.</summary>
    public void Reset()
    {
        _values.Clear();
        Restart();
    }

    public void OnFrame(float seconds)
    {
        if (Clip is not { } clip || _hasEnded) return;
        Seconds += seconds * Speed * _pace;

        // After days, a frame would be too short to be added.
        if (clip.Loops && Progress > MostRounds) Seconds = clip.Seconds * (1 + Progress % 1);
        Move(clip, clip.Loops ? Progress % 1 : Math.Min(Progress, 1));
        if (!clip.Loops && Progress >= 1) End(clip);
    }

    protected override void OnCreated() => Restart();

    private void Restart()
    {
        _usual = _clips.Usual(this);
        if (_usual is not null) Change(_usual);
    }

    private void End(Clip clip)
    {
        _hasEnded = true;
        if (clip.Next == Clip.Usual) Restart();
        else if (clip.Next is not null) Play(clip.Next);
        Tell(clip, static (behaviour, animator) => behaviour.OnEnd(animator));
    }

    /// <summary>The end is told last, since whoever hears of it may play something else.</summary>
    private void Change(Clip next)
    {
        var left = Clip;
        var wasCut = !_hasEnded;
        Tell(left, static (behaviour, animator) => behaviour.OnExit(animator));
        Clip = next;
        Seconds = 0;
        _hasEnded = false;
        UpdatePace();
        Move(next, 0);
        Tell(next, static (behaviour, animator) => behaviour.OnEnter(animator));
        if (wasCut) Tell(left, static (behaviour, animator) => behaviour.OnEnd(animator));
    }

    /// <summary>However badly it goes, whoever waits for the clip's end gets it.</summary>
    private void Move(Clip clip, float progress)
    {
        try { clip.Moves?.Invoke(Object, progress); }
        catch (Exception exception) { World.Log.ErrorOnce(exception, $"{clip.Name} of {Name}"); }
    }

    /// <summary>One that fails keeps neither the others nor the next clip.</summary>
    private void Tell(Clip? clip, Action<ClipBehaviour, Animator> call)
    {
        foreach (var behaviour in clip?.Behaviours ?? [])
        {
            try { call(behaviour, this); }
            catch (Exception exception) { World.Failed(this, exception); }
        }
    }

    private void UpdatePace() =>
        _pace = Clip?.Pace is { } pace && _values.TryGetValue(pace.Value, out var value) ? value / pace.Normal : 1;
}
