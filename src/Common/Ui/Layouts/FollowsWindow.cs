using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Base class of components that arrange their object differently in a tall and in a wide window.</summary>
public abstract class FollowsWindow : Component, ILateFrame
{
    private Vector2 _window;

    protected bool IsWide => World.Screen.IsWide;

    public void OnLateFrame(float seconds)
    {
        if (_window != World.Screen.Size) ArrangeForWindow();
    }

    protected override void OnEnabled() => ArrangeForWindow();

    /// <summary>Arranges the object for the current window. Called when it is enabled, and whenever the size of the window changes.</summary>
    protected abstract void Arrange();

    private void ArrangeForWindow()
    {
        _window = World.Screen.Size;
        Arrange();
    }
}

/// <summary>Sets <see cref="Canvas.Match"/> for tall windows: in a narrow one, the width decides how large a unit is, in others the height.</summary>
public sealed class iPadCanvasScaler : FollowsWindow
{
    /// <summary>Width divided by height, from which on a window counts as broad, like the screen of a tablet.</summary>
    private const float TabletAspect = 0.625f;

    protected override void Arrange() =>
        Object.Need<Canvas>().Match = (float)World.Screen.Width / World.Screen.Height < TabletAspect ? 0 : 1;
}
