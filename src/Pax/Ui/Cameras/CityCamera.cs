using System.Numerics;
using Pax.Engine;

namespace Torvane.Cameras;

/// <summary>The camera that looks down on Linden Street, with the edges it may not pass.</summary>
public static class CityCamera
{
    private const float Down = 46, Turned = 42, Away = 47;
    private static readonly Vector3 s_firstView = new(21.5f, 0, 17);

    public static CameraInsideVolume3d Make(SceneObject scene)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(Turned));
        var rig = scene.AddChild("CityCamera");
        rig.LocalRotation = turn * Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(-Down));
        rig.LocalPosition = s_firstView - rig.Forward * Away;
        rig.Add<Camera>(camera => camera.Far = 100);
        var bounds = rig.Add<CameraInsideVolume3d>(camera =>
        {
            (camera.Distance, camera.CheckUIItself) = (Away, true);
            camera.leftPlane = Edge("LeftPlane", 9.6f, 27);
            camera.rightPlane = Edge("RightPlane", 37, 2.3f);
            camera.topPlane = Edge("TopPlane", 8.2f, -2);
            camera.bottomPlane = Edge("BottomPlane", 38.4f, 31.4f);
        });
        rig.Add<CameraBounds3dZoom>(zoom => (zoom.minimumZoom, zoom.maximumZoom, zoom.ReducePinchFactor) = (0.51f, 1.49f, 3000));
        return bounds;

        // Turned so that its forward is the camera's up: the edge then runs along the line of sight and holds at every zoom.
        SceneObject Edge(string name, float x, float z)
        {
            var edge = scene.AddChild(name);
            edge.LocalPosition = new Vector3(x, 0, z);
            edge.LocalRotation = rig.LocalRotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
            return edge;
        }
    }
}
