namespace Torvane.Pax.Pets;

public sealed class PetsMenuController : MenuController<PetsMenu>
{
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
}
