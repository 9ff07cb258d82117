using System.Numerics;
using Pax.Engine;

namespace Torvane.Cameras;

/// <summary>Whatever the game wants of the camera over the city.</summary>
public interface ICameraService
{
    Camera? Camera { get; }
    CameraBounds3d WorldCamera { get; }
    CameraBounds3dZoom? WorldCameraZoom { get; }

    void Initialize();
    void Dispose();
    void Tick(float deltaTime);
    void SetLimits(SceneObject lowerLimit, SceneObject upperLimit);

    /// <summary>Brings a point to the middle of the screen; true once it is there.</summary>
    Task<bool> CenterOn(Vector3 point, float duration);

    /// <param name="zoomFactor">0 closest, 1 farthest.</param>
    void ZoomTo(float zoomFactor, float duration, Func<float, float> ease);
    void CenterOnPoint(Vector3 zoomPoint, float zoom, float duration);

    /// <param name="verticalOffset">How far above the middle the point is shown, as a share of the way to the upper edge.</param>
    void CenterOn(Vector3 position, float zoomFactor, float verticalOffset, float duration);

    /// <summary>The finger no longer pans.</summary>
    void Lock();
    void LockOnElement(SceneObject element, Vector3 offset = default);

    /// <summary>Near somebody, and along with them until it is unlocked.</summary>
    /// <param name="shot">Without one, so near that a face can be seen.</param>
    void CloseUp(SceneObject element, float duration, Vector3 offset = default, Shot? shot = null);
    void Unlock();

    Vector3 ViewportToWorldPoint(Vector2 viewportPoint);

    /// <summary>
    /// The way on the ground from the middle of the view to another point of it, as it will be once the camera has that zoom.
    /// </summary>
    Vector3 FromMiddleTo(Vector2 viewportPoint, float zoomFactor);
    void HideCamera();
    void ShowCamera();
    void ResetZoomLimits();
}

public interface IPaxCameraService : ICameraService
{
    float ZoomFactor { get; set; }

    /// <summary>Where it will be once the camera has arrived: nobody has chosen a distance halfway.</summary>
    float ZoomGoal { get; }

    /// <summary>In the order left, right, down, up; with one missing, the camera's own planes hold.</summary>
    void SetVolumePlanesFromTransforms(params SceneObject?[] nodes);
}
