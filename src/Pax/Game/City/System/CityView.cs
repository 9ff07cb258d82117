using Pax.Engine;
using Torvane.Cameras;

namespace Torvane.Pax.Game.City;

/// <summary>The point of a city at which the camera looks first, and the edges beyond which it can't move.</summary>
public sealed class CityView : Component
{
    public const string CITY_TAG = "CityView";

    private const float FirstZoom = 0.5f, MoveSeconds = 0.5f;

    private (SceneObject Left, SceneObject Right, SceneObject Bottom, SceneObject Top) _edges;

    /// <summary>Things in the city with opening hours. Always empty in this game.</summary>
    public IReadOnlyList<ITimeScheduled> TimeScheduledElements { get; init; } = [];

    /// <summary>Moves the camera to its first view of the city, and keeps it within the edges from now on.</summary>
    public void SetupCameraBounds(IPaxCameraService camera)
    {
        camera.CenterOnPoint(Object.Position, FirstZoom, MoveSeconds);
        camera.SetVolumePlanesFromTransforms(_edges.Left, _edges.Right, _edges.Bottom, _edges.Top);
    }

    protected override void OnCreated() => _edges = CityCamera.AddEdges(Object.Parent!);
}
