using System.Numerics;
using Pax.Engine;

namespace Torvane.Walk;

/// <summary>The position, speed and state of something that a <see cref="UnitWalkController"/> moves, normally a person's view.</summary>
public interface INavigationUnit
{
    Vector3 Position { get; set; }
    Quaternion Rotation { get; set; }

    /// <summary>Walking speed in metres per second.</summary>
    float Speed { get; set; }

    /// <summary>Turning speed in degrees per second.</summary>
    float RotationSpeed { get; }
    bool IsMoving { get; set; }
    SceneObject Transform { get; }
    Seeker? PathfindingSeeker { get; }
}

/// <summary>Listener that a <see cref="UnitWalkController"/> calls about the progress of a walk.</summary>
public interface INavigationEventsListener
{
    void OnNavigationCompleted();

    /// <summary>Called when a segment of the path begins, also the first one, with the direction of that segment.</summary>
    void OnNavigationSegmentCompleted(Vector3 directionNextPoint);
    void OnNavigationError(string errorMessage);
}
