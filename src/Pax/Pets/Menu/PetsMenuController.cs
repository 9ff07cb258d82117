using Pax.Engine;

namespace Torvane.Pax.Pets;

public sealed class PetsMenuController : MenuController<PetsMenu>
{
    [Inject] private readonly RescueService _rescue = null!;
    [Inject] private readonly ShelterService _shelter = null!;

    /// <summary>Opens the folder there, or turns to that page, which is seen only where the folder is open.</summary>
    public void ShowSubMenu(ePetsSubMenuType type, bool instant)
    {
        menu.ShowSubMenu(type, instant || !menu.IsVisible);
        if (!menu.IsVisible) ShowMenu();
    }

    public void ShowRescueSubMenuWithSelectedPet(HomelessPetModel pet)
    {
        ShowSubMenu(ePetsSubMenuType.RESCUE, instant: true);
        menu.SelectStray(pet);
    }

    /// <summary>Only while it is seen.</summary>
    public void TryRefresh()
    {
        if (menu.IsVisible) menu.Refresh();
    }

    protected override void InitializeInternal()
    {
        _rescue.RescuesChanged += OnChanged;
        _shelter.PetChanged += OnPetChanged;
        _shelter.PetEntered += OnPetChanged;
        _shelter.PetLeft += OnPetChanged;
    }

    protected override void DisposeInternal()
    {
        _rescue.RescuesChanged -= OnChanged;
        _shelter.PetChanged -= OnPetChanged;
        _shelter.PetEntered -= OnPetChanged;
        _shelter.PetLeft -= OnPetChanged;
    }

    private void OnPetChanged(ShelterPetController pet) => OnChanged();

    /// <summary>Badges too count anew only now.</summary>
    private void OnChanged()
    {
        TryRefresh();
        _uiSystem.MainMenu.Refresh();
    }
}
