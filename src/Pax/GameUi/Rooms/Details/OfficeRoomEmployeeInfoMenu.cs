using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Receives the clicks of <see cref="LawyerSubMenu"/>: to assign, change or remove an office's lawyer.</summary>
public interface IOfficeEmployeeListener
{
    void OnAssignClicked();
    void OnChangeClicked();
    void OnRemoveClicked();
}

/// <summary>A page that shows an office's lawyer with all her talents, or says that the office has none.</summary>
public sealed class LawyerSubMenu : SubMenu
{
    private LawyerDetailInfoWidget _card = null!;
    private Arrangement _assigned = null!, _unassigned = null!;
    private IOfficeEmployeeListener? _listener;
    private LawyerController? _lawyer;

    public void SetData(LawyerController? lawyer, IOfficeEmployeeListener? listener)
    {
        _listener = listener;
        RefreshLawyer(lawyer);
    }

    public void RefreshLawyer(LawyerController? lawyer)
    {
        _lawyer = lawyer;
        Refresh();
    }

    public override void Refresh()
    {
        _assigned.Object.ActiveSelf = _lawyer is not null;
        _unassigned.Object.ActiveSelf = _lawyer is null;
        if (_lawyer is not null) _card.SetLawyer(_lawyer);
    }

    protected override void Compose(Layout ui)
    {
        _assigned = ui.Column(_card = LawyerCards.Details(ui), ui.Row(
            ui.Button("EmployeeChangeButton", "UI_BUTTON_CHANGE", () => _listener?.OnChangeClicked()).Share(),
            ui.Button("EmployeeRemoveButton", "UI_LAWYER_UNASSIGN", () => _listener?.OnRemoveClicked(), Tone.Blue).Share()));
        _unassigned = ui.Item(
            ui.Tile("staff"), ui.Text("UI_NO_LAWYER", TextStyle.RowTitle), ui.Text("UI_NO_LAWYER_DESC", TextStyle.Second),
            ui.Button("EmployeeAssignButton", "UI_CHOOSE", () => _listener?.OnAssignClicked(), Tone.Green).Size(104, 46));
    }
}

public sealed class OfficeRoomEmployeeInfoMenu : PaxMenu
{
    private LawyerSubMenu _page = null!;

    public void SetData(LawyerController? lawyer, IOfficeEmployeeListener? listener) => _page.SetData(lawyer, listener);
    public void RefreshLawyer(LawyerController? lawyer) => _page.RefreshLawyer(lawyer);
    public override void Refresh() => _page.Refresh();

    protected override void Compose(Layout ui) =>
        ui.Popup(PopupPlace.Middle, "UI_ASSIGN_TITLE", "staff", _page = ui.Page<LawyerSubMenu>());

    protected override void PreShow() => _page.Show().Complete();
}

public sealed class OfficeRoomEmployeeInfoMenuController : MenuController<OfficeRoomEmployeeInfoMenu>
{
    public void ShowMenu(LawyerController? lawyer, IOfficeEmployeeListener? listener)
    {
        menu.SetData(lawyer, listener);
        ShowMenu();
    }

    public void TryHide()
    {
        if (menu.IsVisible) HideMenu();
    }
}
