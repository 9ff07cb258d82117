using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>A point of a walk, and how long to stop there and look.</summary>
public readonly record struct Stop(Vector3 Place, float Seconds = 0);

/// <summary>Somebody who goes round and round a way. A pet keeps beside its person, and sits down when he stops.</summary>
public sealed class Stroller : Component, IFrame
{
    private List<Figure> _figures = [];
    private int _next;
    private float _rest;

    public Stop[] Way { get; init; } = [];
    public float MetresPerSecond { get; init; } = 1.2f;

    /// <summary>From the end, which nobody sees, it jumps back to the beginning, as cars do.</summary>
    public bool Jumps { get; init; }

    /// <summary>What it turns to where it stops.</summary>
    public Vector3? Sight { get; init; }

    public void OnFrame(float seconds)
    {
        if (_rest > 0) Rest(seconds);
        else Walk(seconds);
    }

    /// <summary>Sets out from one of its stops.</summary>
    public void StartAt(int stop)
    {
        Object.Position = Way[stop].Place;
        _next = (stop + 1) % Way.Length;
    }

    protected override void OnCreated()
    {
        _figures = Object.GetAllBelow<Figure>(inactive: true); // The scene is still switched off.
        Move("walk", "walk");
    }

    private void Rest(float seconds)
    {
        if (Sight is { } sight) TurnTo(sight - Object.Position, seconds);
        _rest -= seconds;
        if (_rest <= 0) Move("walk", "walk");
    }

    private void Walk(float seconds)
    {
        var way = Way[_next].Place - Object.Position;
        var step = MetresPerSecond * seconds;
        if (way.Length() > step)
        {
            Object.Position += Vector3.Normalize(way) * step;
            TurnTo(way, seconds);
            return;
        }
        (Object.Position, _rest) = Way[_next];
        _next = (_next + 1) % Way.Length;
        if (_next == 0 && Jumps) StartAt(0);
        if (_rest > 0) Move("idle", "sit");
    }

    private void TurnTo(Vector3 way, float seconds)
    {
        var wanted = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(-way.X, -way.Z));
        Object.LocalRotation = Quaternion.Slerp(Object.LocalRotation, wanted, Math.Min(1, seconds * 6));
    }

    private void Move(string person, string pet)
    {
        foreach (var figure in _figures) figure.Animation = figure.Body!.IsPet ? pet : person;
    }
}
