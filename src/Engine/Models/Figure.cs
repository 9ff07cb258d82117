using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// A person or a pet. It moves as the animator on or above its object says, or by itself without one, and passes softly from
/// one animation to the next.
/// </summary>
public sealed class Figure : Component
{
    private const float Passing = 0.15f;

    private Body? _body;
    private string _animation = "idle";
    private Func<float, Pose>? _pose;
    private Animator? _animator;
    private Pose _from, _shown;
    private double _since;

    public Figure() { }
    public Figure(Body body) => _body = body;

    public Body? Body
    {
        get => _body;
        set => (_body, _pose) = (value, null);
    }

    /// <summary>A name from <see cref="Poses"/>; setting the one that runs changes nothing.</summary>
    public string Animation
    {
        get => _animation;
        set
        {
            if (value == _animation) return;
            if (Object is not null)
            {
                _from = _shown;
                _since = World.Clock.Time;
            }
            _animation = value;
            _pose = null;
        }
    }

    /// <summary>How fast it moves; a slow walker takes slow steps.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Seconds that it is ahead of others, so that a crowd does not march.</summary>
    public float Offset { get; set; }

    /// <summary>How white it flashes: 0 to 1.</summary>
    public float Flash { get; set; }

    /// <summary>What its whole body wears; none when it shows its own colours.</summary>
    public Material? Material { get; set; }

    public bool CastsShadow { get; set; } = true;

    /// <summary>How it holds itself now.</summary>
    public Pose Pose
    {
        get
        {
            if (_animator?.Clip is { } clip) Animation = clip.Pose;
            _pose ??= Poses.Find(_animation, _body?.IsPet == true);
            var seconds = (float)(World.Clock.Time - _since);
            var pose = _pose((_animator?.Seconds ?? (float)(World.Clock.Time * Speed % Poses.Period)) + Offset);
            return _shown = _since > 0 && seconds < Passing ? Pose.Mix(_from, pose, seconds / Passing) : pose;
        }
    }

    /// <summary>Where each part of the body is now, in the order of its parts. What is not to be seen has no size.</summary>
    public void Place(Span<Matrix4x4> parts)
    {
        if (_body is not null) Place(_body, Pose, Object.Matrix, parts);
    }

    internal static void Place(Body body, in Pose pose, in Matrix4x4 ground, Span<Matrix4x4> parts)
    {
        var hips = Matrix4x4.CreateTranslation(0, pose.Lift, 0) * ground;
        var bend = Matrix4x4.CreateRotationX(Radians(-pose.Lean), body.Waist);
        var trunk = Matrix4x4.CreateScale(1, 1 + pose.Breath, 1) * bend * hips;
        for (var i = 0; i < body.Parts.Length; i++)
        {
            var (joint, pivot, _) = body.Parts[i];
            var above = joint is Joint.Hips or Joint.LeftLeg or Joint.RightLeg ? hips : trunk;
            parts[i] = TurnOf(joint, pose) * Matrix4x4.CreateTranslation(pivot) * above;
        }
    }

    protected override void OnEnabled()
    {
        _animator = Object.GetAbove<Animator>();
        World.Stage.Figures.Add(this);
    }

    protected override void OnDisabled() => World.Stage.Figures.Remove(this);

    private static Matrix4x4 TurnOf(Joint joint, in Pose pose) => joint switch
    {
        Joint.Head => Matrix4x4.CreateRotationX(Radians(-pose.Nod)) * Matrix4x4.CreateRotationY(Radians(pose.Turn)),
        Joint.LeftArm => Matrix4x4.CreateRotationX(Radians(pose.LeftArm)) * Matrix4x4.CreateRotationZ(Radians(-pose.LeftOut)),
        Joint.RightArm => Matrix4x4.CreateRotationX(Radians(pose.RightArm)) * Matrix4x4.CreateRotationZ(Radians(pose.RightOut)),
        Joint.LeftLeg => Matrix4x4.CreateRotationX(Radians(pose.LeftLeg)),
        Joint.RightLeg => Matrix4x4.CreateRotationX(Radians(pose.RightLeg)),
        Joint.Tail => Matrix4x4.CreateRotationZ(Radians(pose.Tail)),
        Joint.Hands => Matrix4x4.CreateScale(pose.Load),
        _ => Matrix4x4.Identity,
    };

    private static float Radians(float degrees) => degrees * MathF.PI / 180;
}
