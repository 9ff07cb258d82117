using System.Numerics;
using Pax.Engine;

namespace Torvane.Cameras;

/// <summary>Where the view reaches past the allowed area.</summary>
[Flags]
public enum eSide { None = 0, Left = 1, Right = 2, Up = 4, Down = 8 }

public partial class CameraBounds3d
{
    private const int LongestSearch = 150;
    private const int Halvings = 20;

    /// <summary>Corners of the allowed area; the view has to lie between them.</summary>
    public SceneObject? lowerBound, upperBound;

    /// <summary>Brings the camera back to where its view is allowed, one direction after the other.</summary>
    public void RepositionCamera()
    {
        var outside = RefreshBounds();
        if (outside == eSide.None) return;
        if (Axis != enumAxis.VERTICAL)
        {
            if (outside.HasFlag(eSide.Left)) IteratePosition(Object.Position, horizontalAxis, testX: true, testY: false);
            if (outside.HasFlag(eSide.Right)) IteratePosition(Object.Position, -horizontalAxis, testX: true, testY: false);
        }
        if (Axis == enumAxis.HORIZONTAL) return;
        if (outside.HasFlag(eSide.Down)) IteratePosition(Object.Position, verticalAxis, testX: false, testY: true);
        if (outside.HasFlag(eSide.Up)) IteratePosition(Object.Position, -verticalAxis, testX: false, testY: true);
    }

    /// <summary>Steps away from the best position until one is allowed, then halves the way back; if none is, it stays.</summary>
    public void IteratePosition(Vector3 optimum, Vector3 direction, bool testX, bool testY)
    {
        var result = Object.Position;
        var valid = optimum;
        var found = false;
        for (var i = 0; i < LongestSearch && !found; i++)
        {
            valid = SetCameraPosition(optimum + direction * i);
            found = IsValidPosition(testX, testY);
        }
        var invalid = optimum;
        for (var i = 0; i < Halvings && found; i++)
        {
            var middle = SetCameraPosition((valid + invalid) * 0.5f);
            if (IsValidPosition(testX, testY)) result = valid = middle;
            else invalid = middle;
        }
        Object.Position = result;
    }

    public bool IsValidPosition(bool testX, bool testY)
    {
        var outside = RefreshBounds();
        return !(testX && (outside & (eSide.Left | eSide.Right)) != 0) && !(testY && (outside & (eSide.Up | eSide.Down)) != 0);
    }

    public virtual eSide RefreshBounds()
    {
        if (CurrentCamera is null || !lowerBound.Exists() || !upperBound.Exists()) return eSide.None;
        var lower = PastCorner(lowerBound, Vector3.Zero);
        var upper = -PastCorner(upperBound, Vector3.One);
        return (lower.X > 0 ? eSide.Left : 0) | (lower.Y > 0 ? eSide.Down : 0)
            | (upper.X > 0 ? eSide.Right : 0) | (upper.Y > 0 ? eSide.Up : 0);

        // What lies behind the camera stands on its head.
        Vector3 PastCorner(SceneObject bound, Vector3 corner)
        {
            var seen = CurrentCamera.WorldToViewport(bound.Position);
            return (seen - corner) * (seen.Z < 0 && !CurrentCamera.IsOrthographic ? -1 : 1);
        }
    }
}
