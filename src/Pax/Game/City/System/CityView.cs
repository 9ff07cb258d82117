using Pax.Engine;
using Torvane.Cameras;

namespace Torvane.Pax.Game.City;

/// <summary>The point of a city at which the camera looks first, and the planes beyond which it can't move.</summary>
public sealed class CityView : Component
{
    public const string CITY_TAG = "CityView";

    private const float MoveSeconds = 0.5f;

    private (SceneObject Left, SceneObject Right, SceneObject Bottom, SceneObject Top) _cameraPlanes;

    /// <summary>Things in the city with opening hours. Always empty in this game.</summary>
    public IReadOnlyList<ITimeScheduled> TimeScheduledElements { get; init; } = [];

    /// <summary>
    /// Centres the camera on the city, and from now on keeps its position between the four planes of
    /// <see cref="CityCamera.AddPlanesAroundCameraPosition"/>.
    /// </summary>
    public void SetupCameraBounds(IPaxCameraService camera)
    {
        camera.CenterOnPoint(Object.Position, CityCamera.FirstZoom, MoveSeconds);
        camera.SetVolumePlanesFromTransforms(_cameraPlanes.Left, _cameraPlanes.Right, _cameraPlanes.Bottom, _cameraPlanes.Top);
    }

    protected override void OnCreated() => _cameraPlanes = CityCamera.AddPlanesAroundCameraPosition(Object.Parent!);
}
