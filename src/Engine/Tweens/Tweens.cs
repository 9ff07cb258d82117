using System.Numerics;

namespace Pax.Engine;

/// <summary>Makes motions and plays those that are not part of another.</summary>
public sealed class Tweens(World world)
{
    private readonly LiveList<Motion> _playing = new();

    public Sequence Sequence(object? target = null, string? id = null) => Play(new Sequence(world, target, id));

    public Tween To(object? target, Func<float> get, Action<float> set, float end, float seconds) =>
        Make(target, get, set, end, seconds, static (a, b, t) => a + (b - a) * t);

    public Tween To(object? target, Func<Vector2> get, Action<Vector2> set, Vector2 end, float seconds) =>
        Make(target, get, set, end, seconds, static (a, b, t) => a + (b - a) * t);

    public Tween To(object? target, Func<Vector3> get, Action<Vector3> set, Vector3 end, float seconds) =>
        Make(target, get, set, end, seconds, static (a, b, t) => a + (b - a) * t);

    public Tween To(object? target, Func<Color> get, Action<Color> set, Color end, float seconds) =>
        Make(target, get, set, end, seconds, Color.Mix);

    public Tween To(object? target, Func<Quaternion> get, Action<Quaternion> set, Quaternion end, float seconds) =>
        Make(target, get, set, end, seconds, Quaternion.Slerp);

    /// <summary>From a given start, wherever the value is by then.</summary>
    public Tween FromTo(object? target, float start, Action<float> set, float end, float seconds) =>
        To(target, () => start, set, end, seconds);

    /// <summary>A straight line to a point in the world, with an arc over it.</summary>
    public Tween Jump(SceneObject thing, Vector3 end, float height, float seconds)
    {
        var start = Vector3.Zero;
        return Play(new Tween(world, thing, seconds, () => start = thing.Position,
            t => thing.Position = Vector3.Lerp(start, end, t) + Vector3.UnitY * (height * 4 * t * (1 - t)))).Ease(Ease.Linear);
    }

    /// <summary>Ends all motions of a target, also those inside a sequence, which then goes on.</summary>
    public void Kill(object target, bool complete = false) => EndAll(target, null, complete);
    public void KillId(string id) => EndAll(null, id, complete: false);

    internal void Run(float seconds)
    {
        if (_playing.Count == 0) return;
        foreach (var motion in _playing)
            if (motion.IsActive) motion.Advance(seconds);
    }

    internal void Forget(Motion motion) => _playing.Remove(motion);

    internal static void EndIf(Motion motion, object? target, string? id, bool complete)
    {
        var isMeant = target is not null ? ReferenceEquals(motion.Target, target) : motion.Id == id;
        if (!isMeant) motion.KillPartsOf(target, id, complete);
        else if (complete) motion.Complete();
        else motion.Kill();
    }

    private void EndAll(object? target, string? id, bool complete)
    {
        if (_playing.Count == 0) return;
        foreach (var motion in _playing)
            if (motion.IsActive) EndIf(motion, target, id, complete);
    }

    private Tween Make<T>(object? target, Func<T> get, Action<T> set, T end, float seconds, Func<T, T, float, T> mix)
    {
        var start = end;
        return Play(new Tween(world, target, seconds, () => start = get(), t => set(mix(start, end, t))));
    }

    private T Play<T>(T motion) where T : Motion
    {
        _playing.Add(motion);
        return motion;
    }
}
