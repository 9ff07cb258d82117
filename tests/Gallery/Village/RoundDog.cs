using System.Numerics;
using Pax.Engine;
using Torvane.Oro.Game.Utils;
using Torvane.Pax.Game.City;
using Torvane.Walk;

namespace Pax.Gallery;

/// <summary>A dog that runs around the village, with curves at the corners. Each of its four paths is calculated only once.</summary>
internal sealed class RoundDog : Component, INavigationUnit, INavigationEventsListener
{
    private static readonly Vector3[] s_stops = [new(-6, 0, 0), new(6, 0, 0), new(6, 0, 4.6f), new(-6, 0, 4.6f)];

    [Inject] private readonly UnitWalkSystem _system = null!;
    private UnitWalkController _walk = null!;
    private int _stop;

    public Vector3 Position { get => Object.Position; set => Object.Position = value; }
    public Quaternion Rotation { get => Object.Rotation; set => Object.Rotation = value; }
    public float Speed { get; set; } = 2.4f;
    public float RotationSpeed => 360;
    public bool IsMoving { get; set; }
    public SceneObject Transform => Object;
    public Seeker? PathfindingSeeker { get; private set; }

    public void OnNavigationCompleted()
    {
        var from = _stop;
        _stop = OroMathUtils.Mod(_stop - 1, s_stops.Length);
        _walk.MoveWithPathfinding(Position, s_stops[_stop], $"{from}", $"{_stop}");
    }

    public void OnNavigationSegmentCompleted(Vector3 directionNextPoint)
    {
        if (directionNextPoint != Vector3.Zero) Rotation = Directions.Facing(directionNextPoint);
    }

    public void OnNavigationError(string errorMessage) => World.Log.Error($"The dog found no path to {s_stops[_stop]}: {errorMessage}");

    protected override void OnCreated()
    {
        Object.Add(new Figure(Pets.Of(PetKind.Dog, 1)) { Animation = "walk" });
        PathfindingSeeker = Object.Add<Seeker>();
        _walk = new UnitWalkController(PathfindingSeeker, this, this, useCurves: true);
    }

    protected override void OnFirstFrame()
    {
        _walk.Initialize(_system);
        OnNavigationCompleted();
    }
}
