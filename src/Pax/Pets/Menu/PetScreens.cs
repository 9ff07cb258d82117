using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Pets;

/// <summary>Ways to a guest or a stray: from a banner, and from the city.</summary>
public sealed class PetScreens : IPetScreens, IPetTaps
{
    [Inject] private readonly PetsMenuController _petsMenu = null!;
    [Inject] private readonly AnimalInfoPopupController _infoPopup = null!;
    [Inject] private readonly ShelterChoicePopupController _choicePopup = null!;
    [Inject] private readonly CollectionInfoPopupController _albumPopup = null!;
    [Inject] private readonly ShelterService _shelter = null!;
    [Inject] private readonly IZonesSystem _zones = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly World _world = null!;

    public void ShowStray(HomelessPetModel pet) => _petsMenu.ShowRescueSubMenuWithSelectedPet(pet);
    public void ShowGuest(ShelterPetController pet) => _infoPopup.ShowMenu(pet);

    /// <summary>Over the album, so that the player finds it again.</summary>
    public void ShowInAlbum(ePetBreed breed)
    {
        _petsMenu.ShowSubMenu(ePetsSubMenuType.COLLECTION, instant: true);
        _albumPopup.ShowMenu(breed);
    }

    public bool TryOpenPlace(SceneObject tapped)
    {
        if (tapped.GetAbove<PetClickableSlotView>() is not { } place) return false;
        if (tapped.GetAbove<PaxZoneView>() is not { } view || _zones.Find(view.Id) is not BaseRoomController area) return false;
        OpenBesideCity(() => _choicePopup.ShowMenu(area, place, pet: null));
        return true;
    }

    public bool TryOpenPet(SceneObject tapped)
    {
        if (tapped.GetAbove<PaxPeopleView>() is not { PeopleType: ePaxPeopleType.SHELTER_PET } view) return false;
        if (_shelter.ShelterPets.FirstOrDefault(pet => pet.View == view) is not { } guest) return false;
        OpenBesideCity(() => _infoPopup.ShowMenu(guest));
        return true;
    }

    /// <summary>Beside an open folder the city can be tapped: that one gives way.</summary>
    private void OpenBesideCity(Action open)
    {
        if (!_uiSystem.IsMenuOpen) open();
        else _world.Loop.Start(async () =>
        {
            if (await _uiSystem.CloseMenus(static _ => true)) open();
        });
    }
}
