using Pax.Engine;

namespace Torvane.Pax.Pets;

public sealed class AnimalInfoPopupController(World world) : MenuController<AnimalInfoPopup>
{
    private const float SecondsToCarer = 0.25f;

    [Inject] private readonly ShelterService _shelter = null!;
    [Inject] private readonly ShelterUIAdapter _adapter = null!;
    [Inject] private readonly PetsMenuController _petsMenu = null!;
    [Inject] private readonly AdoptionMenuController _adoptionMenu = null!;
    [Inject] private readonly AdoptionSystem _adoption = null!;
    [Inject] private readonly GenericPopupController _popup = null!;
    [Inject] private readonly ShelterAssignPopupController _assignPopup = null!;
    [Inject] private readonly ISolveService _solve = null!;
    [Inject] private readonly IZonesSystem _zones = null!;

    /// <summary>Only of somebody who can be seen.</summary>
    public void ShowMenu(ShelterPetController pet)
    {
        if (!_adapter.LockCameraOnPet(pet)) return;
        menu.SetData(pet);
        ShowMenu();
        // One that is just closing doesn't open again.
        if (!_uiSystem.IsStacked(menu)) _adapter.UnlockCamera();
    }

    /// <summary>Only while it is about that guest, and not as it closes: nobody would let go of the camera any more.</summary>
    public void TryRefresh(ShelterPetController pet)
    {
        if (!_uiSystem.IsStacked(menu) || menu.Pet != pet) return;
        _adapter.LockCameraOnPet(pet);
        _uiSystem.Refresh();
        // The carer has yet to take it into his arms.
        if (pet.PetModel.State == eShelterPetState.HEALING && _adapter.GetPetControllerFromShelter(pet) is null)
            world.Loop.Start(async () =>
            {
                await world.Loop.Seconds(SecondsToCarer, menu.Object.Lifetime);
                TryRefresh(pet);
            });
    }

    internal void LetGo() => _adapter.UnlockCamera();

    /// <summary>False for a name that nobody could call. Then the player is told what a name needs.</summary>
    internal bool OnRename(ShelterPetController pet, string name)
    {
        if (PetNameService.IsName(name))
        {
            pet.Rename(name);
            return true;
        }
        var texts = world.Texts;
        _popup.ShowMenu(
            texts.Get("UI_SHORT_NAME_TITLE"), texts.Get("UI_SHORT_NAME_DESCRIPTION"), texts.Get("UI_ACCEPT"), showIcon: true);
        return false;
    }

    /// <summary>Leads to the area where this need is met, or will be.</summary>
    internal void OnNeedClicked(string need)
    {
        var area = need switch { "FOOD" => "FOOD_AREA", "BATH" => "BATH_AREA", "TOYS" => "PLAY_AREA", _ => "" };
        _assignPopup.CameFrom = _zones.Find(area) is { IsBuilt: true } ? menu.Pet : null;
        _solve.FocusOnZone(area);
    }

    internal void OnHealClicked()
    {
        if (menu.Pet is { } pet) _shelter.SendShelterPetToHeal(pet);
    }

    /// <summary>To the families with this guest, or to where they will be.</summary>
    internal void OnAdoptClicked()
    {
        if (menu.Pet is not { } pet) return;
        _uiSystem.OpenInstead(() =>
        {
            if (_adoption.Families.Count > 0) _adoptionMenu.ShowWithSelectedPet(pet);
            else _petsMenu.ShowSubMenu(ePetsSubMenuType.ADOPTION, instant: true);
        }, isInTheWay: top => top == menu);
    }

    protected override void InitializeInternal()
    {
        _shelter.PetChanged += TryRefresh;
        _shelter.PetLeft += OnPetLeft;
    }

    protected override void DisposeInternal()
    {
        _shelter.PetChanged -= TryRefresh;
        _shelter.PetLeft -= OnPetLeft;
    }

    /// <summary>Nobody is there to be looked at.</summary>
    private void OnPetLeft(ShelterPetController pet)
    {
        if (menu.Pet == pet && _uiSystem.IsStacked(menu)) HideMenu();
    }
}
