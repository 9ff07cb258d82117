using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Shows and hides the pointing hands for script commands: one over menus, one in the city.</summary>
public sealed class PointerServiceAdapter(ScreenPointer screenPointer, WorldPointer worldPointer) : IPointerServiceAdapter
{
    public void PointToInterface(Area element, Vector2 offset, int type, Action callback) =>
        screenPointer.ShowPointerOver(element, offset, isStatic: type != 0, callback);

    public void PointToWorld(SceneObject place, Vector3 offset, int type, Action callback) =>
        worldPointer.ShowWorldPointer(place.Position + offset, callback);

    public void FollowWorldObject(SceneObject element, Vector3 offset, Action callback) =>
        worldPointer.ShowWorldPointer(element, offset, callback);

    /// <summary>Fades out both hands, then calls <paramref name="callback"/>.</summary>
    public void HidePointers(Action callback)
    {
        worldPointer.HideWorldPointer(null);
        screenPointer.HideScreenPointer(callback);
    }
}
