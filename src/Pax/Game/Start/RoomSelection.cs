using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Core.Audio;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Pax.Game.Start;

/// <summary>A tap on a room of ours brings it into the middle of what its menu leaves free, and tells what it is.</summary>
public sealed class RoomSelection(
    World world, PaxGameStaticModel tables, IPaxCameraService camera, PaxUISystem uiSystem, ISoundService sounds) : ISelectServiceEventsListener
{
    private const float Seconds = 0.5f;

    public bool TrySelectSpecialCase(IReadOnlyList<SceneObject> objects) => false;

    public void SelectSceneObject(SceneObject selected)
    {
        var room = selected.Parent!.Get<CityZone>() ?? selected.Get<CityZone>()!;
        if (room.Roof.ActiveSelf || !tables.zones.TryGetValue(selected.Name, out var zone)) return;
        sounds.PlaySound("ui_button_click");
        var name = world.Texts.Get($"{zone.localizationKey}_NAME", "ZONES");
        var text = world.Texts.Get($"{zone.localizationKey}_DESC", "ZONES");
        uiSystem.ShowNote(zone.headerIcon, zone.visualIndex > 0 ? $"{name} {zone.visualIndex}" : name, text);
        BringIntoView(selected.ToWorld(selected.Get<Collider>()!.Center) with { Y = 0 }, selected.Get<CityZone>()!.Zoom);
    }

    private void BringIntoView(Vector3 place, float zoom)
    {
        var before = camera.ZoomFactor;
        camera.ZoomFactor = zoom;
        var aside = camera.ViewportToWorldPoint(new Vector2(0.5f)) - camera.ViewportToWorldPoint(MiddleOfFreePart);
        camera.ZoomFactor = before;
        camera.CenterOnPoint(place + aside, zoom, Seconds);
    }

    /// <summary>The menu opens at the foot of a tall window, and at the right of a wide one.</summary>
    private Vector2 MiddleOfFreePart
    {
        get
        {
            if (!world.Screen.IsWide) return new Vector2(0.5f, 0.57f);
            var menu = (Theme.DockWidth + 2 * Theme.DockEdge) * uiSystem.Object.Get<Canvas>()!.PixelsPerUnit / world.Screen.Width;
            return new Vector2((1 - menu) / 2, 0.5f);
        }
    }
}
