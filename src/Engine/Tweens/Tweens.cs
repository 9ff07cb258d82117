using System.Numerics;

namespace Pax.Engine;

/// <summary>Creates and plays tweens and sequences. They run once a frame, after the routines.</summary>
public sealed class Tweens(World world)
{
    private readonly LiveList<Motion> _playing = new();

    public Sequence Sequence(object? target = null, string? id = null) => Play(new Sequence(world, target, id));

    /// <summary>Changes a value gradually, from its value at the start of the tween to "end".</summary>
    /// <param name="target">
    /// The object that the tween belongs to, see <see cref="Motion.Target"/>. If it is a component or scene object, its destruction kills the tween.
    /// </param>
    /// <param name="get">Returns the current value. Called once, when the tween starts.</param>
    /// <param name="set">Called in each frame with the new value.</param>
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

    public Tween FromTo(object? target, float start, Action<float> set, float end, float seconds) =>
        To(target, () => start, set, end, seconds);

    /// <summary>Moves an object to a point in the world in an arc.</summary>
    /// <param name="height">Height of the arc above a straight line, in metres.</param>
    public Tween Jump(SceneObject thing, Vector3 end, float height, float seconds)
    {
        var start = Vector3.Zero;
        var jump = new Tween(world, thing, seconds, () => start = thing.Position, MoveOnArc);
        return Play(jump).Ease(Ease.Linear);

        void MoveOnArc(float t)
        {
            var rise = height * 4 * t * (1 - t);
            thing.Position = Vector3.Lerp(start, end, t) + Vector3.UnitY * rise;
        }
    }

    /// <summary>Ends all motions with this target. A sequence that contains such a motion goes on without it.</summary>
    /// <param name="complete">Whether the motions jump to their end, instead of stopping where they are.</param>
    public void Kill(object target, bool complete = false) => EndAll(target, null, complete);

    /// <summary>Stops all motions with this id where they are.</summary>
    public void KillId(string id) => EndAll(null, id, complete: false);

    internal void Run(float seconds)
    {
        if (_playing.Count == 0) return;
        foreach (var motion in _playing)
            if (motion.IsActive) motion.Advance(seconds);
    }

    internal void StopAdvancing(Motion motion) => _playing.Remove(motion);

    /// <summary>Ends a motion if it has this target, or this id if the target is null. Otherwise, does the same with its parts.</summary>
    internal static void EndIfMatching(Motion motion, object? target, string? id, bool complete)
    {
        var isMatch = target is not null ? ReferenceEquals(motion.Target, target) : motion.Id == id;
        if (!isMatch) motion.EndPartsOf(target, id, complete);
        else if (complete) motion.Complete();
        else motion.Kill();
    }

    private void EndAll(object? target, string? id, bool complete)
    {
        if (_playing.Count == 0) return;
        foreach (var motion in _playing)
            if (motion.IsActive) EndIfMatching(motion, target, id, complete);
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
