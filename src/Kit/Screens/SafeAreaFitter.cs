using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Keeps an area within the part of the screen that no notch or rounded corner covers.</summary>
public sealed class SafeAreaFitter : Component, ILateFrame
{
    private (Vector2 Screen, Rect Safe, bool Symmetry, Vector2 Offset) _lastState;

    /// <summary>
    /// Whether the area keeps the same distance from the notch's edge and from the opposite edge of the screen, so that the layout stays centred.
    /// </summary>
    public bool EnsureNotchSymmetry { get; set; }
    public bool IgnoreVerticalSafeArea { get; set; }

    /// <summary>Additional distance in pixels: x from the left and right edges, y from the upper and lower ones.</summary>
    public Vector2 Offset { get; set; }

    public bool IsPortraitScreen => !World.Screen.IsWide;

    /// <summary>The uncovered part of the screen, in pixels. With <see cref="IgnoreVerticalSafeArea"/>, it has the screen's full height.</summary>
    public Rect SafeArea => IgnoreVerticalSafeArea
        ? World.Screen.SafeArea with { Y = 0, Height = World.Screen.Height }
        : World.Screen.SafeArea;

    public void OnLateFrame(float seconds)
    {
        if (_lastState != State) FitToSafeArea();
    }

    public void FitToSafeArea()
    {
        _lastState = State;
        var min = SafeArea.Min;
        var max = SafeArea.Max;
        if (EnsureNotchSymmetry)
        {
            var inset = Vector2.Max(min, World.Screen.Size - max);
            if (IsPortraitScreen)
            {
                min.Y = inset.Y;
                max.Y = World.Screen.Height - inset.Y;
            }
            else
            {
                min.X = inset.X;
                max.X = World.Screen.Width - inset.X;
            }
        }
        var area = Object.Need<Area>();
        area.AnchorMin = Vector2.Clamp((min + Offset) / World.Screen.Size, Vector2.Zero, Vector2.One);
        area.AnchorMax = Vector2.Clamp((max - Offset) / World.Screen.Size, Vector2.Zero, Vector2.One);
    }

    protected override void OnCreated() => FitToSafeArea();

    private (Vector2, Rect, bool, Vector2) State => (World.Screen.Size, SafeArea, EnsureNotchSymmetry, Offset);
}
