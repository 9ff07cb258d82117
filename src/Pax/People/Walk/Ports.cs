using System.Numerics;
using Pax.Engine;

namespace Torvane.Walk;

/// <summary>Somebody who walks.</summary>
public interface INavigationUnit
{
    Vector3 Position { get; set; }
    Quaternion Rotation { get; set; }

    /// <summary>Metres a second.</summary>
    float Speed { get; set; }

    /// <summary>Degrees a second.</summary>
    float RotationSpeed { get; }
    bool IsMoving { get; set; }
    SceneObject Transform { get; }
    Seeker? PathfindingSeeker { get; }
}

public interface INavigationEventsListener
{
    void OnNavigationCompleted();

    /// <summary>A new piece of the way begins, the first one too.</summary>
    void OnNavigationSegmentCompleted(Vector3 directionNextPoint);
    void OnNavigationError(string errorMessage);
}
