using System.Numerics;
using Pax.Engine;

namespace Torvane.Cameras;

/// <summary>The camera that looks down on Linden Street, with the edges it may not pass.</summary>
public static class CityCamera
{
    private const float Down = 46, Turned = 42, Away = 47;

    public const float FirstZoom = 0.5f;
    public static Vector3 FirstView { get; } = new(21.5f, 0, 17);

    private static Quaternion Turn { get; } = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(Turned))
        * Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(-Down));

    public static CameraInsideVolume3d Make(SceneObject scene)
    {
        var rig = scene.AddChild("CityCamera");
        rig.LocalRotation = Turn;
        rig.LocalPosition = FirstView - rig.Forward * Away;
        rig.Add<Camera>(camera => camera.Far = 100);
        var bounds = rig.Add<CameraInsideVolume3d>(camera =>
        {
            camera.Distance = Away;
            camera.CheckUIItself = true;
            (camera.leftPlane, camera.rightPlane, camera.bottomPlane, camera.topPlane) = AddEdges(scene);
        });
        rig.Add<CameraBounds3dZoom>(zoom =>
        {
            zoom.minimumZoom = 0.51f;
            zoom.maximumZoom = 1.49f;
            zoom.ReducePinchFactor = 3000;
        });
        return bounds;
    }

    public static (SceneObject Left, SceneObject Right, SceneObject Bottom, SceneObject Top) AddEdges(SceneObject scene)
    {
        return (Edge("LeftPlane", 9.6f, 27), Edge("RightPlane", 37, 2.3f),
            Edge("BottomPlane", 38.4f, 31.4f), Edge("TopPlane", 8.2f, -2));

        // Turned so that its forward is the camera's up: the edge then runs along the line of sight and holds at every zoom.
        SceneObject Edge(string name, float x, float z)
        {
            var edge = scene.AddChild(name);
            edge.LocalPosition = new Vector3(x, 0, z);
            edge.LocalRotation = Turn * Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
            return edge;
        }
    }
}
