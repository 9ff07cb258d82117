using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>A point on the way of a <see cref="Stroller"/>, and the seconds for which the stroller stands still there.</summary>
public readonly record struct Stop(Vector3 Place, float Seconds = 0);

/// <summary>
/// Moves its object from stop to stop, and from the last one back to the first. The figures on it walk meanwhile; while it stands still, people stand
/// and pets sit.
/// </summary>
public sealed class Stroller : Component, IFrame
{
    private List<Figure> _figures = [];
    private int _nextStop;
    private float _restSecondsLeft;

    public Stop[] Way { get; init; } = [];
    public float MetresPerSecond { get; init; } = 1.2f;

    /// <summary>Whether the object jumps from the last stop to the first instead of walking back. Used for cars, which do so out of sight.</summary>
    public bool JumpsBackToStart { get; init; }

    /// <summary>Point to which the object turns while it stands still. If null, it goes on looking ahead.</summary>
    public Vector3? FacedWhileResting { get; init; }

    public void OnFrame(float seconds)
    {
        if (_restSecondsLeft > 0) Rest(seconds);
        else Walk(seconds);
    }

    public void StartAt(int stop)
    {
        Object.Position = Way[stop].Place;
        _nextStop = (stop + 1) % Way.Length;
    }

    protected override void OnCreated()
    {
        _figures = Object.GetAllBelow<Figure>(includeInactive: true); // The scene is still switched off.
        Animate(ofPeople: "walk", ofPets: "walk");
    }

    private void Rest(float seconds)
    {
        if (FacedWhileResting is { } point) TurnTo(point - Object.Position, seconds);
        _restSecondsLeft -= seconds;
        if (_restSecondsLeft <= 0) Animate(ofPeople: "walk", ofPets: "walk");
    }

    private void Walk(float seconds)
    {
        var stop = Way[_nextStop];
        var wayToStop = stop.Place - Object.Position;
        var step = MetresPerSecond * seconds;
        if (wayToStop.Length() > step)
        {
            Object.Position += Vector3.Normalize(wayToStop) * step;
            TurnTo(wayToStop, seconds);
            return;
        }
        Object.Position = stop.Place;
        _restSecondsLeft = stop.Seconds;
        _nextStop = (_nextStop + 1) % Way.Length;
        if (_nextStop == 0 && JumpsBackToStart) StartAt(stop: 0); // Only cars jump, and they don't rest at stops.
        if (_restSecondsLeft > 0) Animate(ofPeople: "idle", ofPets: "sit");
    }

    /// <summary>Turns towards this direction, as far as the object can turn in one frame.</summary>
    private void TurnTo(Vector3 direction, float seconds)
    {
        var wanted = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(-direction.X, -direction.Z));
        Object.LocalRotation = Quaternion.Slerp(Object.LocalRotation, wanted, Math.Min(1, seconds * 6));
    }

    private void Animate(string ofPeople, string ofPets)
    {
        foreach (var figure in _figures) figure.Animation = figure.Body!.IsPet ? ofPets : ofPeople;
    }
}
