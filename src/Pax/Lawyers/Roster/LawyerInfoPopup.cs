using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>Popup about one lawyer, with buttons for the evening school, for a free office and for an action that the caller chooses.</summary>
public sealed class LawyerInfoPopup : PaxMenu
{
    private LawyerDetailInfoWidget _details = null!;
    private ButtonBase _optionButton = null!, _improveButton = null!, _officeButton = null!;
    private Component _improvePlaceholder = null!;
    private Label _optionText = null!, _officeText = null!, _greeting = null!;

    [Inject] private readonly LawyerInfoPopupController _controller = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <summary>Whether the lawyer greets the player, because she has just come.</summary>
    public bool IsNew { set => _greeting.Object.ActiveSelf = value; }

    /// <param name="optionKey">Key of the text on the button for the caller's action; empty if there is none.</param>
    /// <param name="offeredOffice">A free office that the popup offers her, or null.</param>
    public void SetData(LawyerController lawyer, string optionKey, Tone optionTone, OfficeRoomController? offeredOffice)
    {
        _officeButton.Object.ActiveSelf = offeredOffice is not null;
        if (offeredOffice is not null) _officeText.Text = string.Format(World.Texts.Get("UI_DRAFT_DESK"), _zones.GetNameWithNumber(offeredOffice.Id));
        _details.SetLawyer(lawyer);
        var hasOption = optionKey != "";
        _optionButton.Object.ActiveSelf = hasOption;
        if (hasOption) _optionText.Text = World.Texts.Get(optionKey);
        _optionButton.Dye(optionTone);
        var mayLearn = lawyer.CanUpgradeAttribute();
        _improveButton.Object.ActiveSelf = mayLearn;
        _improvePlaceholder.Object.ActiveSelf = !mayLearn && hasOption;
    }

    public override void Refresh() => _controller.Refresh();

    protected override void Compose(Layout ui)
    {
        var panel = ui.Panel();
        _greeting = ui.Text("UI_LAWYER_NEW", TextStyle.Message);
        // Buttons that give or take an office ignore stray clicks, since they appear where the player has just clicked the lawyer's card.
        _officeButton = ui.Button<ButtonBase>(
            "LawyerDeskButton", _controller.OnOfficeClicked, Tone.Green, _officeText = ui.Label("Text", TextStyle.Button)).IgnoreStrayClicks();
        var popup = ui.Popup(PopupPlace.Middle, "", "staff", panel, _greeting, _officeButton, ui.Cards(
            _improveButton = ui.Button("LawyerTrainButton", "UI_LAWYER_TRAIN", _controller.OnImproveClicked, Tone.Green),
            // An empty column in place of the school's button. Without it the option button, which can dismiss her, would move there.
            _improvePlaceholder = ui.Column(),
            _optionButton = ui.Button<ButtonBase>(
                "LawyerOptionButton", _controller.OnOptionClicked, Tone.Green,
                _optionText = ui.Label("Text", TextStyle.Button)).IgnoreStrayClicks()));
        _details = LawyerCards.Details(new Layout(panel.Object), popup);
    }
}

public sealed class LawyerInfoPopupController : MenuController<LawyerInfoPopup>
{
    private LawyerController? _lawyer;
    private string _optionKey = "";
    private Tone _optionTone;
    private Action<LawyerController>? _onOptionClicked;
    private bool _offersOffice;

    [Inject] private readonly LawyersSystem _lawyers = null!;
    [Inject] private readonly AttributeDraftPopupController _training = null!;

    private OfficeRoomController? OfferedOffice => _offersOffice && _lawyer is { Office: null } lawyer ? _lawyers.FindFreeOfficeFor(lawyer) : null;

    /// <param name="offersOffice">Whether to offer a free office to a lawyer who has none.</param>
    public void ShowMenu(
        LawyerController lawyer, string optionKey = "", Action<LawyerController>? onOptionClicked = null,
        Tone optionTone = Tone.Green, bool offersOffice = false)
    {
        _lawyer = lawyer;
        _offersOffice = offersOffice;
        _optionKey = optionKey;
        _onOptionClicked = onOptionClicked;
        _optionTone = optionTone;
        menu.IsNew = false;
        menu.SetData(lawyer, optionKey, optionTone, OfferedOffice);
        ShowMenu();
    }

    /// <summary>Shows a lawyer who has just come as a prize or from the merchant. She greets the player.</summary>
    public void WelcomeAndOfferOffice(LawyerController lawyer)
    {
        if (_lawyers.Find(lawyer.model.id) != lawyer) return;
        ShowMenu(lawyer, offersOffice: true);
        menu.IsNew = true;
    }

    internal void OnImproveClicked()
    {
        if (_lawyer is { } lawyer) _training.ShowMenu(lawyer);
    }

    internal void OnOfficeClicked()
    {
        if (_lawyer is not { } lawyer || OfferedOffice is not { } office) return;
        HideMenu();
        _lawyers.AssignLawyerToOffice(lawyer, office);
    }

    internal void OnOptionClicked()
    {
        if (_lawyer is { } lawyer) _onOptionClicked?.Invoke(lawyer);
    }

    /// <summary>Shows the lawyer's present state. Closes the popup if she has left the practice.</summary>
    internal void Refresh()
    {
        if (_lawyer is not { } lawyer) return;
        if (_lawyers.Find(lawyer.model.id) is null) HideMenu();
        else menu.SetData(lawyer, _optionKey, _optionTone, OfferedOffice);
    }
}
