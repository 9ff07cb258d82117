namespace Pax.Engine;

/// <summary>Motions, pauses and callbacks in order of time. One that is part of another does not play alone.</summary>
public sealed class Sequence : Motion
{
    private readonly List<Part> _parts = [];
    private Func<float, float>? _ease;

    private sealed class Part
    {
        public float At;
        public Motion? Motion;
        public Action? Call;
        public float Pause;
        public bool HasBegun;
        public float Length => Motion?.Duration ?? Pause;
        public float End => At + Length;
    }

    internal Sequence(World world, object? target, string? id) : base(world, target, id) { }

    public override float Duration
    {
        get
        {
            var end = 0f;
            foreach (var part in _parts) end = Math.Max(end, part.End);
            return end;
        }
    }

    /// <summary>One ease for the whole: time itself runs by it.</summary>
    public Sequence Ease(Func<float, float> ease)
    {
        _ease = ease;
        return this;
    }

    public Sequence Append(Motion motion) => Add(Duration, new Part { Motion = motion });
    public Sequence Append(Action call) => Add(Duration, new Part { Call = call });
    public Sequence Interval(float seconds) => Add(Duration, new Part { Pause = seconds });

    /// <summary>Starts together with the part added last.</summary>
    public Sequence Join(Motion motion) => Add(_parts.Count == 0 ? 0 : _parts[^1].At, new Part { Motion = motion });
    public Sequence Insert(float at, Motion motion) => Add(at, new Part { Motion = motion });
    public Sequence Insert(float at, Action call) => Add(at, new Part { Call = call });

    private Sequence Add(float at, Part part)
    {
        if (!IsActive)
        {
            World.Log.Warning($"A sequence has ended and takes no more steps{(Id is null ? "" : $": {Id}")}");
            part.Motion?.Kill();
            return this;
        }
        part.At = at;
        if (part.Motion is not null) World.Tweens.Forget(part.Motion);
        _parts.Add(part);
        return this;
    }

    private protected override void Apply()
    {
        var now = _ease is null || Duration == 0 ? Elapsed : _ease(Elapsed / Duration) * Duration;
        for (var i = 0; i < _parts.Count && IsActive; i++)
            if (_parts[i].Motion is { HasStarted: true }) Move(_parts[i], now);
        while (IsActive && NextPart(now) is { } part) Play(part, now);
    }

    /// <summary>The earliest part that has not begun yet; what was added first goes first.</summary>
    private Part? NextPart(float now)
    {
        Part? next = null;
        foreach (var part in _parts)
            if (!part.HasBegun && part.At <= now && (next is null || part.At < next.At)) next = part;
        return next;
    }

    private void Play(Part part, float now)
    {
        part.HasBegun = true;
        Tell(part.Call);
        Move(part, now);
    }

    /// <summary>The difference may miss the part's length by a rounding error, so its end is compared instead.</summary>
    private static void Move(Part part, float now)
    {
        if (part.Motion is { IsActive: true } motion) motion.MoveTo(now - part.At, finish: now >= part.End);
    }

    private protected override void KillParts()
    {
        // Whoever hears of an end may still append.
        for (var i = 0; i < _parts.Count; i++) _parts[i].Motion?.Kill();
    }

    internal override void KillPartsOf(object? target, string? id, bool complete)
    {
        for (var i = 0; i < _parts.Count; i++)
            if (_parts[i].Motion is { IsActive: true } motion) Tweens.EndIf(motion, target, id, complete);
    }
}
