using System.Numerics;
using System.Runtime.InteropServices;

namespace Pax.Engine;

/// <summary>
/// Small pictures that burst or stream out of an object, fly and fade. They are seen on the canvas around it; what stands in the
/// city without one gets its own. All measures are in units of that canvas.
/// </summary>
public sealed class Particles : Graphic, IFrame
{
    private readonly List<Particle> _flying = [];
    private RandomSource _random = null!;
    private double _end;
    private float _due;

    /// <param name="Origin">Where in the world it came out, if it stays behind.</param>
    private readonly record struct Particle(double Born, Vector3? Origin, Vector2 Speed, float Size, Color Color);

    public Particles() => CatchesPointer = false;

    /// <summary>A picture; without one, plain squares. <see cref="Graphic.Color"/> is the one they start with.</summary>
    public string Image { get; set; } = "";

    /// <summary>How many come at once as it begins.</summary>
    public int Burst { get; set; }

    /// <summary>How many more come each second, until it is stopped or <see cref="Seconds"/> are over.</summary>
    public float PerSecond { get; set; }
    public double Seconds { get; set; } = double.PositiveInfinity;

    /// <summary>How long each of them is seen.</summary>
    public float LifeSeconds { get; set; } = 1;

    public (float Least, float Most) Size { get; set; } = (20, 30);

    /// <summary>In units a second.</summary>
    public (float Least, float Most) Speed { get; set; } = (60, 140);

    /// <summary>Degrees from the right towards the top, and how far around that they spread.</summary>
    public float Direction { get; set; } = 90;
    public float Spread { get; set; } = 360;

    /// <summary>What pulls them down, in units a second, each second.</summary>
    public float Gravity { get; set; }

    /// <summary>When the object moves on they stay, and make a trail.</summary>
    public bool StaysBehind { get; set; }
    public bool PlaysWhenEnabled { get; set; } = true;

    /// <summary>Some are still seen, or will come.</summary>
    public bool IsPlaying => _flying.Count > 0 || World.Clock.Time < _end;

    /// <summary>Together with all others below it. What plays already just goes on.</summary>
    public void Play()
    {
        foreach (var particles in Object.GetAllBelow<Particles>()) particles.Begin();
    }

    /// <summary>No more come, here and below; those that fly are seen to their end.</summary>
    public void Stop()
    {
        foreach (var particles in Object.GetAllBelow<Particles>()) particles._end = 0;
    }

    public void OnFrame(float seconds)
    {
        if (!IsPlaying) return;
        var now = World.Clock.Time;
        var gone = 0;
        while (gone < _flying.Count && now - _flying[gone].Born >= LifeSeconds) gone++;
        _flying.RemoveRange(0, gone);
        if (now < _end)
            for (_due += PerSecond * seconds; _due >= 1; _due--) Emit();
        Object.Area!.LookChanged();
    }

    internal override void Paint(Brush brush, Rect box)
    {
        foreach (ref readonly var one in CollectionsMarshal.AsSpan(_flying))
        {
            var age = (float)(World.Clock.Time - one.Born);
            var from = one.Origin is { } origin ? Object.ToLocal(origin).AsVector2() : Vector2.Zero;
            var at = from + one.Speed * age - new Vector2(0, Gravity * age * age / 2);
            brush.Copy(Image, at, one.Size, Size.Most, one.Color.Fade(1 - age * age / (LifeSeconds * LifeSeconds)));
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Object.GetAbove<Canvas>() is null) Object.Add<Canvas>(canvas => canvas.IsInWorld = true);
        // A chance of its own: what only looks nice must not change how the game goes.
        _random = new RandomSource(World.Random.Int(0, int.MaxValue));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysWhenEnabled) Begin();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _end = 0;
        _flying.Clear();
    }

    private void Begin()
    {
        if (IsPlaying) return;
        _end = PerSecond > 0 ? World.Clock.Time + Seconds : 0;
        for (var i = 0; i < Burst; i++) Emit();
        Object.Area!.LookChanged();
    }

    private void Emit()
    {
        var (up, right) = MathF.SinCos(float.DegreesToRadians(Direction + _random.Float(-Spread, Spread) / 2));
        var speed = new Vector2(right, up) * _random.Float(Speed.Least, Speed.Most);
        var size = _random.Float(Size.Least, Size.Most);
        _flying.Add(new(World.Clock.Time, StaysBehind ? Object.Position : null, speed, size, Color));
    }
}
