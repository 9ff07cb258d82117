using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>One lawyer, what can be done with her here, and the way to the evening school.</summary>
public sealed class LawyerInfoPopup : PaxMenu
{
    private LawyerDetailInfoWidget _details = null!;
    private ButtonBase _optionButton = null!, _improveButton = null!, _deskButton = null!;
    private Component _schoolPlace = null!;
    private Label _optionText = null!, _desk = null!, _words = null!;

    [Inject] private readonly LawyerInfoPopupController _controller = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <summary>Somebody new greets the player.</summary>
    public bool IsNew { set => _words.Object.ActiveSelf = value; }

    /// <summary>Without an option's key its button is gone.</summary>
    /// <param name="desk">The office where she could begin at once.</param>
    public void SetData(LawyerController lawyer, string optionKey, Tone optionTone, OfficeRoomController? desk)
    {
        _deskButton.Object.ActiveSelf = desk is not null;
        if (desk is not null) _desk.Text = string.Format(World.Texts.Get("UI_DRAFT_DESK"), _zones.GetNameWithNumber(desk.Id));
        _details.SetLawyer(lawyer);
        _optionButton.Object.ActiveSelf = optionKey != "";
        if (optionKey != "") _optionText.Text = World.Texts.Get(optionKey);
        _optionButton.Dye(optionTone);
        var mayLearn = _improveButton.Object.ActiveSelf = lawyer.CanUpgradeAttribute();
        _schoolPlace.Object.ActiveSelf = !mayLearn && optionKey != "";
    }

    public override void Refresh() => _controller.Refresh();

    protected override void Compose(Layout ui)
    {
        var panel = ui.Panel();
        _words = ui.Text("UI_LAWYER_NEW", TextStyle.Message);
        // Calm is what gives or takes an office: it comes up under a hand that has pressed her card.
        _deskButton = ui.Button<ButtonBase>(
            "LawyerDeskButton", _controller.OnDeskClicked, Tone.Green, _desk = ui.Label("Text", TextStyle.Button)).Calm();
        var popup = ui.Popup(PopupPlace.Middle, "", "staff", panel, _words, _deskButton, ui.Cards(
            _improveButton = ui.Button("LawyerTrainButton", "UI_LAWYER_TRAIN", _controller.OnImproveClicked, Tone.Green),
            _schoolPlace = ui.Column(), // It stays empty: whoever is used to the school there doesn't send anybody away.
            _optionButton = ui.Button<ButtonBase>(
                "LawyerOptionButton", _controller.OnOptionClicked, Tone.Green,
                _optionText = ui.Label("Text", TextStyle.Button)).Calm()));
        _details = LawyerCards.Details(new Layout(panel.Object), popup);
    }
}

public sealed class LawyerInfoPopupController : MenuController<LawyerInfoPopup>
{
    private LawyerController? _lawyer;
    private string _optionKey = "";
    private Tone _optionTone;
    private Action<LawyerController>? _onOptionClicked;
    private bool _offersDesk;

    [Inject] private readonly LawyersSystem _lawyers = null!;
    [Inject] private readonly AttributeDraftPopupController _training = null!;

    private OfficeRoomController? Desk => _offersDesk && _lawyer is { Office: null } lawyer ? _lawyers.FindDeskFor(lawyer) : null;

    /// <param name="offersDesk">Whoever has no office gets one from here, as long as one is free.</param>
    public void ShowMenu(
        LawyerController lawyer, string optionKey = "", Action<LawyerController>? onOptionClicked = null,
        Tone optionTone = Tone.Green, bool offersDesk = false)
    {
        _lawyer = lawyer;
        _offersDesk = offersDesk;
        _optionKey = optionKey;
        _onOptionClicked = onOptionClicked;
        _optionTone = optionTone;
        menu.IsNew = false;
        menu.SetData(lawyer, optionKey, optionTone, Desk);
        ShowMenu();
    }

    /// <summary>Shows a lawyer who has just come by a draw or from the merchant: she greets the player.</summary>
    public void Welcome(LawyerController lawyer)
    {
        if (_lawyers.Find(lawyer.model.id) != lawyer) return;
        ShowMenu(lawyer, offersDesk: true);
        menu.IsNew = true;
    }

    internal void OnImproveClicked()
    {
        if (_lawyer is { } lawyer) _training.ShowMenu(lawyer);
    }

    internal void OnDeskClicked()
    {
        if (_lawyer is not { } lawyer || Desk is not { } office) return;
        HideMenu();
        _lawyers.AssignLawyerToOffice(lawyer, office);
    }

    internal void OnOptionClicked()
    {
        if (_lawyer is { } lawyer) _onOptionClicked?.Invoke(lawyer);
    }

    /// <summary>She may have learned something, or be gone.</summary>
    internal void Refresh()
    {
        if (_lawyer is not { } lawyer) return;
        if (_lawyers.Find(lawyer.model.id) is null) HideMenu();
        else menu.SetData(lawyer, _optionKey, _optionTone, Desk);
    }
}
