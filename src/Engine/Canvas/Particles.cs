using System.Numerics;
using System.Runtime.InteropServices;

namespace Pax.Engine;

/// <summary>
/// Small pictures that fly out of an object and fade away. They are drawn on the canvas that contains the object; an object without one gets its
/// own canvas in the world. Lengths are in units of that canvas.
/// </summary>
public sealed class Particles : Graphic, IFrame
{
    private readonly List<Particle> _flying = [];
    private RandomSource _random = null!;

    /// <summary>Game time until which new particles appear.</summary>
    private double _emissionEnd;

    /// <summary>Number of particles that have to appear now. A fraction stays for the next frames.</summary>
    private float _particlesDue;

    public Particles() => CatchesPointer = false;

    /// <summary>Name of the particles' picture. If it is empty, they are squares.</summary>
    public string Image { get; set; } = "";

    /// <summary>Number of particles that appear at once at the start.</summary>
    public int Burst { get; set; }
    public float PerSecond { get; set; }

    /// <summary>Seconds during which new particles appear. By default, they appear until <see cref="Stop"/> is called.</summary>
    public double Seconds { get; set; } = double.PositiveInfinity;
    public float LifeSeconds { get; set; } = 1;

    /// <summary>Smallest and largest size of a particle: the length of its longer side.</summary>
    public (float Least, float Most) Size { get; set; } = (20, 30);

    /// <summary>Lowest and highest speed at the start, in units a second.</summary>
    public (float Least, float Most) Speed { get; set; } = (60, 140);

    /// <summary>Mean direction in degrees: 0 is to the right, 90 up.</summary>
    public float Direction { get; set; } = 90;

    /// <summary>Angle in degrees, with <see cref="Direction"/> in its middle, within which the particles fly.</summary>
    public float Spread { get; set; } = 360;

    /// <summary>Downward acceleration, in units per second squared.</summary>
    public float Gravity { get; set; }

    /// <summary>Whether particles stay at their place in the world when the object moves, so that it leaves a trail.</summary>
    public bool StaysBehind { get; set; }
    public bool PlaysWhenEnabled { get; set; } = true;

    /// <summary>Whether any particles are visible, or will still appear.</summary>
    public bool IsPlaying => _flying.Count > 0 || World.Clock.Time < _emissionEnd;

    /// <summary>Starts the particles of this object and of all active objects below it. Has no effect on those that are still playing.</summary>
    public void Play()
    {
        foreach (var particles in Object.GetAllBelow<Particles>()) particles.StartUnlessPlaying();
    }

    /// <summary>Stops new particles from appearing, on this object and all below. Visible ones fly on until they have faded.</summary>
    public void Stop()
    {
        foreach (var particles in Object.GetAllBelow<Particles>()) particles._emissionEnd = 0;
    }

    public void OnFrame(float seconds)
    {
        if (!IsPlaying) return;
        var now = World.Clock.Time;
        var gone = 0;
        while (gone < _flying.Count && now - _flying[gone].Born >= LifeSeconds) gone++;
        _flying.RemoveRange(0, gone);
        if (now < _emissionEnd)
        {
            _particlesDue += PerSecond * seconds;
            while (_particlesDue >= 1)
            {
                Emit();
                _particlesDue--;
            }
        }
        Object.Area!.LookChanged();
    }

    internal override void Paint(Brush brush, Rect box)
    {
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(_flying))
        {
            var age = (float)(World.Clock.Time - particle.Born);
            var start = particle.Origin is { } origin ? Object.ToLocal(origin).AsVector2() : Vector2.Zero;
            var position = start + particle.Speed * age - new Vector2(0, Gravity * age * age / 2);
            var opacity = 1 - age * age / (LifeSeconds * LifeSeconds);
            brush.DrawPictureAt(Image, position, particle.Size, largestSize: Size.Most, particle.Color.Fade(opacity));
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Object.GetAbove<Canvas>() is null) Object.Add<Canvas>(canvas => canvas.IsInWorld = true);
        // Own random numbers: how many particles there are must not change what happens in the game.
        _random = new RandomSource(World.Random.Int(0, int.MaxValue));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysWhenEnabled) StartUnlessPlaying();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _emissionEnd = 0;
        _flying.Clear();
    }

    private void StartUnlessPlaying()
    {
        if (IsPlaying) return;
        _emissionEnd = PerSecond > 0 ? World.Clock.Time + Seconds : 0;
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

    /// <param name="Born">Game time in seconds at which the particle appeared.</param>
    /// <param name="Origin">Its starting point in the world, or null if it moves along with the object.</param>
    /// <param name="Speed">Direction and speed in units a second.</param>
    private readonly record struct Particle(double Born, Vector3? Origin, Vector2 Speed, float Size, Color Color);
}
