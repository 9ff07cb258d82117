using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Whatever can be pressed can be reached, in any window: it lies in its folder, and under no other button.</summary>
internal static class ButtonPlaces
{
    /// <summary>A shadow's width: so far a button may stand over an edge.</summary>
    private const float Tolerance = 2;

    private static readonly (int Width, int Height)[] s_windows = [(1280, 720), (1280, 600), (800, 800), (540, 960)];

    /// <summary>Of a button: its middle, and near its corners.</summary>
    private static readonly Vector2[] s_points = [new(0.5f), new(0.15f), new(0.85f, 0.15f), new(0.15f, 0.85f), new(0.85f)];

    public static void Check(World world)
    {
        var named = new HashSet<string>();
        foreach (var (width, height) in s_windows)
        {
            world.Screen.Width = width;
            world.Screen.Height = height;
            world.Play(0.1);
            var menu = world.Scenes.FindAll<Menu>().Where(menu => menu is { HasFocus: true, IsTransitioning: false })
                .MaxBy(menu => menu.SortingOrder);
            foreach (var button in menu?.Object.GetAllBelow<ButtonBase>() ?? [])
                if (FaultOf(button, menu!) is { } fault && named.Add($"{button.Name} {fault}"))
                    world.Log.Warning($"{button.Name} {fault} in a window of {width}×{height}");
        }
    }

    private static string? FaultOf(ButtonBase button, Menu menu)
    {
        var place = OnScreen(button.Object.Area!);
        if (place.Width < 1 || place.Height < 1) return null; // It is still to come.
        var units = menu.Object.Get<Canvas>()!.Root.PixelsPerUnit;
        if (button.ParentScroll?.Viewport is { } viewport)
        {
            var seen = OnScreen(viewport);
            if (seen.Height < Math.Min(place.Height, 48 * units)) return "lies in a list that is too low for it";
            if (!seen.Contains(place.Center)) return null; // The player scrolls to it.
            place = place.Within(seen);
        }
        if (!Holds(new Rect(Vector2.Zero, button.World.Screen.Size), place, units)) return "lies outside the window";
        if (menu.Popup is { } popup && !Holds(RoomIn(popup, units), place, units)) return "lies outside its folder";
        return s_points.Select(point => FindOver(button, place.Min + point * place.Size)).FirstOrDefault(over => over is not null) is { } other
            ? $"lies under {other.Name}" : null;
    }

    /// <summary>Another one that takes a click there. Its own parts may do so, and a film, which covers the whole interface.</summary>
    private static ButtonBase? FindOver(ButtonBase button, Vector2 point) =>
        button.World.Pointer.ElementsAt(point) is [var top, ..] && top.GetAbove<ButtonBase>() is { } over
            && over != button && over.Object.Parent?.GetAbove<ButtonBase>() != button
            && over.Object.GetAbove<UISystem>() == button.Object.GetAbove<UISystem>() ? over : null;

    /// <summary>Where buttons may be: above its lower edge, and the one that closes it hangs over the upper right corner.</summary>
    private static Rect RoomIn(Popup popup, float units)
    {
        const float foot = 16, corner = 5;
        var folder = OnScreen(popup.Folder.Object.Area!);
        return new(folder.X, folder.Y + foot * units, folder.Width + corner * units, folder.Height + (Theme.TabHeight - foot) * units);
    }

    private static bool Holds(Rect around, Rect place, float units) =>
        around.Grown(Tolerance * units) is var all && all.Contains(place.Min) && all.Contains(place.Max);

    private static Rect OnScreen(Area area) => Rect.Around([.. area.WorldCorners().Select(corner => corner.AsVector2())]);
}
