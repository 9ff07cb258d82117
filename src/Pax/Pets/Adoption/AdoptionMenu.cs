using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>The families, one a page, and who of the guests would suit them.</summary>
public sealed partial class AdoptionMenu : PaxMenu
{
    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "UI_ADOPTION_TITLE", "paw");
}

public sealed class AdoptionMenuController : MenuController<AdoptionMenu>
{
    public void Show() => ShowMenu();
    public void ShowWithSelectedFamily(int familyId) => ShowMenu();
    public void ShowWithSelectedPet(ShelterPetController pet) => ShowMenu();
}
