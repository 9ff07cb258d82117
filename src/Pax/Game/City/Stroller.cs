using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Somebody who walks up and down the street and now and then stops to look. A pet keeps beside its person.</summary>
public sealed class Stroller : Component, IFrame
{
    private const float RestSeconds = 3;

    private int _next;
    private float _rest;

    /// <summary>Where it goes, in order and round again.</summary>
    public Vector3[] Way { get; init; } = [];
    public float MetresPerSecond { get; init; } = 1.2f;

    /// <summary>It rests at the end of each stretch, as a person does and a car does not.</summary>
    public bool Rests { get; init; } = true;

    public void OnFrame(float seconds)
    {
        if (_rest > 0)
        {
            _rest -= seconds;
            if (_rest <= 0) Move("walk");
            return;
        }
        var way = Way[_next] - Object.Position;
        var step = MetresPerSecond * seconds;
        if (way.Length() <= step)
        {
            Object.Position = Way[_next];
            _next = (_next + 1) % Way.Length;
            if (!Rests) return;
            _rest = RestSeconds;
            Move("idle");
            return;
        }
        way = Vector3.Normalize(way);
        Object.Position += way * step;
        var wanted = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(-way.X, -way.Z));
        Object.LocalRotation = Quaternion.Slerp(Object.LocalRotation, wanted, Math.Min(1, seconds * 6));
    }

    protected override void OnCreated() => Move("walk");

    private void Move(string animation)
    {
        foreach (var figure in Object.GetAllBelow<Figure>()) figure.Animation = animation;
    }
}
