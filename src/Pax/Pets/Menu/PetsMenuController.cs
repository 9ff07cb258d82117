namespace Torvane.Pax.Pets;

public sealed class PetsMenuController : MenuController<PetsMenu>
{
    /// <summary>Opens the pets menu at this page or, if the menu is open, switches to the page.</summary>
    /// <param name="instant">Whether an open menu changes its page without an animation.</param>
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
