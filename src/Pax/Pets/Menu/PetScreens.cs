using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Pets;

/// <summary>Ways to a guest or a stray: from a banner, and from the city.</summary>
public sealed class PetScreens(IZonesSystem zones) : IPetScreens, IPetTaps
{
    [Inject] private readonly PetsMenuController _petsMenu = null!;
    [Inject] private readonly AnimalInfoPopupController _infoPopup = null!;
    [Inject] private readonly ShelterChoicePopupController _choicePopup = null!;
    [Inject] private readonly ShelterAssignPopupController _assignPopup = null!;
    [Inject] private readonly CollectionInfoPopupController _albumPopup = null!;
    [Inject] private readonly ShelterService _shelter = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    public void ShowStray(HomelessPetModel pet) => _petsMenu.ShowRescueSubMenuWithSelectedPet(pet);
    public void ShowGuest(ShelterPetController pet) => _uiSystem.OpenInstead(() => _infoPopup.ShowMenu(pet));

    public void ShowPage(ePetsSubMenuType page) => _uiSystem.OpenInstead(() => _petsMenu.ShowSubMenu(page, instant: true));

    /// <summary>Opens a breed's page over the album, so that the player finds it again.</summary>
    public void ShowInAlbum(ePetBreed breed)
    {
        _petsMenu.ShowSubMenu(ePetsSubMenuType.COLLECTION, instant: true);
        _albumPopup.ShowMenu(breed);
    }

    /// <summary>Whoever follows a wish and takes a place in the city hasn't given up, though the area's folder closes.</summary>
    public bool TryOpenPlace(SceneObject tapped)
    {
        if (tapped.GetAbove<PetClickableSlotView>() is not { } place) return false;
        if (tapped.GetAbove<PaxZoneView>() is not { } view || zones.Find(view.Id) is not BaseRoomController area) return false;
        var wish = _assignPopup.CameFrom;
        _uiSystem.OpenInstead(() =>
        {
            _assignPopup.CameFrom = wish;
            _choicePopup.ShowMenu(area, place, pet: null);
        });
        return true;
    }

    public bool TryOpenPet(SceneObject tapped)
    {
        if (tapped.GetAbove<PaxPeopleView>() is not { PeopleType: ePaxPeopleType.SHELTER_PET } view) return false;
        if (_shelter.ShelterPets.FirstOrDefault(pet => pet.View == view) is not { } guest) return false;
        ShowGuest(guest);
        return true;
    }
}
