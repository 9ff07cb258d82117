using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>Menu in which the player chooses a lawyer for an office.</summary>
public sealed class AssignLawyerMenu : PaxMenu
{
    private LawyerDraftStaffSubMenu _staff = null!;

    [Inject] private readonly AssignLawyerMenuController _controller = null!;

    protected override void Compose(Layout ui)
    {
        ui.Popup(PopupPlace.Middle, "UI_ASSIGN_TITLE", "staff",
            _staff = ui.Page<LawyerDraftStaffSubMenu>().Share(),
            ui.Button("HireMoreButton", "UI_ASSIGN_HIRE", _controller.OnSolveButtonPressed, Tone.Orange));
        _staff.OnLawyerClicked = _controller.OnLawyerClicked;
    }

    public OfficeRoomController Office { set => _staff.Office = value; }

    public override void Refresh() => _staff.Refresh();

    protected override void PreShow() => _staff.Show().Complete();
}

public sealed class AssignLawyerMenuController : MenuController<AssignLawyerMenu>
{
    private OfficeRoomController _office = null!;

    [Inject] private readonly LawyersSystem _lawyers = null!;
    [Inject] private readonly LawyerInfoPopupController _infoPopup = null!;
    [Inject] private readonly LawyerDraftMenuController _draftMenu = null!;

    public void Show(OfficeRoomController office)
    {
        _office = menu.Office = office;
        ShowMenu();
    }

    /// <summary>Shows the lawyer in a popup, with a button that gives her the office. The button is missing if she already works there.</summary>
    internal void OnLawyerClicked(LawyerController lawyer) => _infoPopup.ShowMenu(lawyer,
        lawyer.Office is null ? "UI_LAWYER_ASSIGN" : lawyer.Office == _office ? "" : "UI_LAWYER_REASSIGN", Assign);

    /// <summary>Opens the hiring menu for this office. Once a new lawyer has got the office, this menu closes, too.</summary>
    internal void OnSolveButtonPressed() => _draftMenu.ShowMenu(_office, () => HideMenu());

    private void Assign(LawyerController lawyer)
    {
        _infoPopup.HideMenu();
        HideMenu();
        _lawyers.ReAssignLawyerToOffice(lawyer, _office);
    }
}
