using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>The menu of an office: a room's menu that also shows the lawyer who works there.</summary>
public sealed class OfficeRoomMenu : BaseRoomMenu
{
    private AssignedOroWidget _assignedOroWidget = null!;

    [Inject] private readonly OfficeRoomMenuController _controller = null!;

    public override void Refresh()
    {
        base.Refresh();
        _assignedOroWidget.SetData((Room as OfficeRoomController)?.Lawyer);
    }

    protected override IEnumerable<Component> ComposeParts(Layout ui)
    {
        _assignedOroWidget = ui.Part<AssignedOroWidget>(place =>
        {
            place.OnAssignClicked = _controller.OnAssignClicked;
            place.OnChangeClicked = _controller.OnChangeClicked;
        });
        return [_assignedOroWidget];
    }
}

/// <summary>Shows an office's lawyer with a button to change her, or, if there is none, a button to choose one.</summary>
public sealed class AssignedOroWidget : Component
{
    private Arrangement _lawyerRow = null!, _noLawyerRow = null!;
    private Portrait _portrait = null!;
    private Label _name = null!;
    private Group _changeButton = null!;
    private Sequence? _reveal;

    [Inject] private readonly UILawyerAdapter _lawyers = null!;

    public Action OnAssignClicked { get; set; } = null!;
    public Action OnChangeClicked { get; set; } = null!;

    public void SetData(LawyerController? lawyer)
    {
        var wasJustAssigned = lawyer is not null && _noLawyerRow.Object.IsActive;
        if (lawyer is null || wasJustAssigned) _reveal?.Complete();
        _lawyerRow.Object.ActiveSelf = lawyer is not null;
        _noLawyerRow.Object.ActiveSelf = lawyer is null;
        if (wasJustAssigned) AnimateNewLawyer();
        if (lawyer is null) return;
        _portrait.Show(_lawyers.GetLawyerImage(lawyer), lawyer.LawyerModel.rarity.Look(), "");
        _name.Text = lawyer.GetName();
    }

    private void AnimateNewLawyer()
    {
        var card = _lawyerRow.Object;
        var button = _changeButton.Object;
        card.LocalScale = Vector3.One with { Y = 0 };
        button.LocalScale = new Vector3(0.5f);
        _changeButton.Alpha = 0;
        _reveal = World.Tweens.Sequence(this).Append(card.ScaleTo(1, 1).Ease(Ease.BounceOut))
            .Append(button.ScaleTo(1, 0.5f).Ease(Ease.CircOut)).Join(_changeButton.FadeTo(1, 0.5f));
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        var face = ui.Portrait("portrait_lawyer", Rarity.Rare);
        var change = ui.Button("ChangeLawyerButton", "UI_BUTTON_CHANGE", () => OnChangeClicked()).Size(104, 46);
        _changeButton = change.Object.Need<Group>();
        _portrait = face.Object.Get<Portrait>()!;
        _lawyerRow = ui.Item(face, _name = ui.Label("LawyerName", TextStyle.RowTitle), ui.Text("UI_LAWYER_HERE", TextStyle.Second),
            change);
        _noLawyerRow = ui.Item(
            ui.Tile("staff"), ui.Text("UI_NO_LAWYER", TextStyle.RowTitle), ui.Text("UI_NO_LAWYER_DESC", TextStyle.Second),
            ui.Button("AssignLawyerButton", "UI_CHOOSE", () => OnAssignClicked(), Tone.Green).Size(104, 46));
    }
}

public sealed class OfficeRoomMenuController : BaseRoomMenuController<OfficeRoomMenu>, IZoneFolder, IOfficeEmployeeListener
{
    [Inject] private readonly AssignLawyerMenuController _assignLawyerMenu = null!;
    [Inject] private readonly LawyerInfoPopupController _lawyerInfoPopup = null!;
    [Inject] private readonly OfficeRoomEmployeeInfoMenuController _employeeInfoMenu = null!;
    [Inject] private readonly LawyersSystem _lawyers = null!;

    public OfficeRoomController? OfficeRoomController => Room as OfficeRoomController;

    public bool TryShowMenu(PaxZoneController zone)
    {
        if (zone is not OfficeRoomController { IsBuilt: true } office) return false;
        ShowMenu(office);
        return true;
    }

    public void OnAssignClicked()
    {
        if (OfficeRoomController is not { } office) return;
        _employeeInfoMenu.TryHide();
        _assignLawyerMenu.Show(office);
    }

    public void OnChangeClicked()
    {
        if (OfficeRoomController?.Lawyer is not { } lawyer) return;
        _employeeInfoMenu.TryHide();
        _lawyerInfoPopup.ShowMenu(lawyer, "UI_BUTTON_CHANGE", OnOptionClicked);
    }

    public void OnRemoveClicked()
    {
        if (OfficeRoomController is not { } office) return;
        _employeeInfoMenu.TryHide();
        _lawyers.FreeLawyerFromOffice(office);
    }

    /// <summary>
    /// Replaces the popup about the lawyer by the menu to choose another. If the office's menu was open and has closed meanwhile, nothing
    /// opens. It needn't have been open, since <see cref="OfficeRoomEmployeeInfoMenu"/> also leads here.
    /// </summary>
    private void OnOptionClicked(LawyerController _)
    {
        var wasOfficeMenuOpen = menu.IsVisible;
        _uiSystem.OpenInstead(() =>
        {
            var hasOfficeMenuOpenedOrClosed = menu.IsVisible != wasOfficeMenuOpen;
            if (!hasOfficeMenuOpenedOrClosed) OnAssignClicked();
        }, isInTheWay: static top => top is LawyerInfoPopup);
    }
}
