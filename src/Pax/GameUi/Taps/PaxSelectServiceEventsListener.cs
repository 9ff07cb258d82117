using Pax.Engine;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Knows the pets that live here, and the places that wait for them.</summary>
public interface IPetTaps
{
    /// <summary>False when it is nothing of theirs.</summary>
    bool TryOpenPlace(SceneObject tapped);
    bool TryOpenPet(SceneObject tapped);
}

/// <summary>A tap on the city means a pet's place, then a pet, then a zone. All else that takes one is Ambrose's closed house.</summary>
public sealed class PaxSelectServiceEventsListener(
    World world, IZonesSystem zones, IZonesEventsListenerProxy zoneEventsListener, PaxUISystem uiSystem,
    GenericPopupController genericPopup, IPetTaps pets) : ISelectServiceEventsListener
{
    public bool TrySelectSpecialCase(IReadOnlyList<SceneObject> objects) =>
        objects.Any(pets.TryOpenPlace) || objects.Any(pets.TryOpenPet);

    public void SelectSceneObject(SceneObject selected)
    {
        if (selected.GetAbove<PaxZoneView>() is { } view)
        {
            if (zones.Find(view.Id) is not PaxZoneController zone) return;
            if (zone.TakesTaps)
            {
                zoneEventsListener.OnZoneClicked(zone);
                return;
            }
        }
        if (uiSystem.CurrentMenuInStack is not MiradorSkillMenu)
            genericPopup.ShowMenu(world.Texts.Get("UI_ZONE_SOON_TITLE"), world.Texts.Get("UI_ZONE_SOON_DESC"),
                world.Texts.Get("UI_CONTINUE"), showCloseButton: true);
    }
}
