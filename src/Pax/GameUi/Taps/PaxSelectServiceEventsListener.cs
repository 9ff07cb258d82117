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
public sealed class PaxSelectServiceEventsListener(World world, IZonesSystem zones) : ISelectServiceEventsListener
{
    [Inject] private readonly IZonesEventsListenerProxy _zoneEventsListener = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly GenericPopupController _genericPopup = null!;
    [Inject] private readonly IPetTaps _pets = null!;

    public bool TrySelectSpecialCase(IReadOnlyList<SceneObject> objects) =>
        objects.Any(_pets.TryOpenPlace) || objects.Any(_pets.TryOpenPet);

    public void SelectSceneObject(SceneObject selected)
    {
        if (selected.GetAbove<PaxZoneView>() is { } view)
        {
            if (zones.Find(view.Id) is not PaxZoneController zone) return;
            if (zone.TakesTaps)
            {
                _zoneEventsListener.OnZoneClicked(zone);
                return;
            }
        }
        if (_uiSystem.CurrentMenuInStack is not MiradorSkillMenu)
            _genericPopup.ShowMenu(world.Texts.Get("UI_ZONE_SOON_TITLE"), world.Texts.Get("UI_ZONE_SOON_DESC"),
                world.Texts.Get("UI_CONTINUE"), showCloseButton: true);
    }
}
