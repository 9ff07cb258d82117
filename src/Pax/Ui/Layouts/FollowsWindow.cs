using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Whatever is put together differently in a tall and in a wide window.</summary>
public abstract class FollowsWindow : Component, ILateFrame
{
    private Vector2 _window;

    protected bool IsWide => World.Screen.IsWide;

    public void OnLateFrame(float seconds)
    {
        if (_window != World.Screen.Size) Follow();
    }

    protected override void OnEnabled() => Follow();

    /// <summary>Before it is seen, and after each change of the window's size.</summary>
    protected abstract void Arrange();

    private void Follow()
    {
        _window = World.Screen.Size;
        Arrange();
    }
}

/// <summary>On a tall window a unit follows the width; on one about as broad as a tablet, the height.</summary>
public sealed class iPadCanvasScaler : FollowsWindow
{
    private const float TabletAspect = 0.625f;

    protected override void Arrange() =>
        Object.Need<Canvas>().Match = (float)World.Screen.Width / World.Screen.Height < TabletAspect ? 0 : 1;
}
