using Pax.Engine;
using Torvane.Cameras;

namespace Torvane.Pax.Game.City;

/// <summary>Where the camera first looks in a city, the edges that hold it there, and what has opening hours.</summary>
public sealed class CityView : Component
{
    public const string CITY_TAG = "CityView";

    private const float FirstZoom = 0.5f, Seconds = 0.5f;

    private (SceneObject Left, SceneObject Right, SceneObject Bottom, SceneObject Top) _edges;

    public IReadOnlyList<ITimeScheduled> TimeScheduledElements { get; init; } = [];

    public void SetupCameraBounds(IPaxCameraService camera)
    {
        camera.CenterOnPoint(Object.Position, FirstZoom, Seconds);
        camera.SetVolumePlanesFromTransforms(_edges.Left, _edges.Right, _edges.Bottom, _edges.Top);
    }

    protected override void OnCreated() => _edges = CityCamera.AddEdges(Object.Parent!);
}
