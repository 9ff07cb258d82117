using System.Numerics;
using Pax.Engine;

namespace Torvane.Cameras;

/// <summary>The camera of the city: its own position stays between four planes.</summary>
public sealed class CameraInsideVolume3d : CameraBounds3d
{
    public const int LEFT = 0, RIGHT = 1, DOWN = 2, UP = 3;

    private Plane[]? _volumePlanes = new Plane[4];

    public SceneObject? leftPlane, rightPlane, topPlane, bottomPlane;

    /// <summary>In the order left, right, down, up; the positive side is outside.</summary>
    public void SetVolumePlanes(Plane[]? planes) => _volumePlanes = planes;

    /// <summary>From nodes that stand on the edges and are turned like the camera, in the same order.</summary>
    public void SetVolumePlanesFromTransforms(SceneObject[] nodes) => _volumePlanes =
    [
        Outside(nodes[LEFT], -nodes[LEFT].Right), Outside(nodes[RIGHT], nodes[RIGHT].Right),
        Outside(nodes[DOWN], -nodes[DOWN].Forward), Outside(nodes[UP], nodes[UP].Forward),
    ];

    private static Plane Outside(SceneObject node, Vector3 direction)
    {
        var normal = direction.Unit();
        return new Plane(normal, -Vector3.Dot(normal, node.Position));
    }

    /// <summary>Back to the planes that stand beside the camera itself.</summary>
    public void ResetVolumePlanes()
    {
        if (leftPlane.Exists() && rightPlane.Exists() && bottomPlane.Exists() && topPlane.Exists())
            SetVolumePlanesFromTransforms([leftPlane, rightPlane, bottomPlane, topPlane]);
    }

    public override eSide RefreshBounds()
    {
        if (_volumePlanes is null) return eSide.None;
        return Side(LEFT, eSide.Left) | Side(RIGHT, eSide.Right) | Side(DOWN, eSide.Down) | Side(UP, eSide.Up);

        eSide Side(int plane, eSide side) => Plane.DotCoordinate(_volumePlanes[plane], Object.Position) > 0 ? side : eSide.None;
    }

    protected override void InitializeInternal() => ResetVolumePlanes();
}
