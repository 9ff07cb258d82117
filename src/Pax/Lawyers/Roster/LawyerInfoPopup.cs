using Pax.Engine;
using Torvane.Pax.GameUi;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>One lawyer, what can be done with her here, and the way to the evening school.</summary>
public sealed class LawyerInfoPopup : PaxMenu
{
    private LawyerDetailInfoWidget _details = null!;
    private ButtonBase _optionButton = null!, _improveButton = null!;
    private Label _optionText = null!;

    [Inject] private readonly LawyerInfoPopupController _controller = null!;

    /// <summary>Without a key there is nothing to choose.</summary>
    public void SetData(LawyerController lawyer, string optionKey, Tone optionTone)
    {
        _details.SetLawyer(lawyer);
        _optionButton.Object.ActiveSelf = optionKey != "";
        if (optionKey != "") _optionText.Text = World.Texts.Get(optionKey);
        _optionButton.Dye(optionTone);
        _improveButton.Object.ActiveSelf = lawyer.CanUpgradeAttribute();
    }

    protected override void Compose(Layout ui)
    {
        var panel = ui.Panel();
        var popup = ui.Popup(PopupPlace.Middle, "", "staff", panel, ui.Cards(
            _improveButton = ui.Button("LawyerTrainButton", "UI_LAWYER_TRAIN", _controller.OnImproveClicked),
            _optionButton = ui.Button<ButtonBase>(
                "LawyerOptionButton", _controller.OnOptionClicked, Tone.Green,
                _optionText = ui.Label("Text", TextStyle.Button))));
        _details = LawyerCards.Details(new Layout(panel.Object), popup);
    }
}

public sealed class LawyerInfoPopupController : MenuController<LawyerInfoPopup>
{
    private LawyerController? _lawyer;
    private string _optionKey = "";
    private Tone _optionTone;
    private Action<LawyerController>? _onOptionClicked;

    [Inject] private readonly LawyersSystem _lawyers = null!;
    [Inject] private readonly AttributeDraftPopupController _training = null!;

    public void ShowMenu(
        LawyerController lawyer, string optionKey = "", Action<LawyerController>? onOptionClicked = null,
        Tone optionTone = Tone.Green)
    {
        (_lawyer, _optionKey, _onOptionClicked, _optionTone) = (lawyer, optionKey, onOptionClicked, optionTone);
        menu.SetData(lawyer, optionKey, optionTone);
        ShowMenu();
    }

    protected override void InitializeInternal() => _lawyers.RosterChanged += Refresh;
    protected override void DisposeInternal() => _lawyers.RosterChanged -= Refresh;

    internal void OnImproveClicked()
    {
        if (_lawyer is { } lawyer) _training.ShowMenu(lawyer);
    }

    internal void OnOptionClicked()
    {
        if (_lawyer is { } lawyer) _onOptionClicked?.Invoke(lawyer);
    }

    /// <summary>She may have learned something, or be gone.</summary>
    private void Refresh()
    {
        if (!menu.IsVisible || _lawyer is not { } lawyer) return;
        if (_lawyers.Find(lawyer.model.id) is null) HideMenu();
        else menu.SetData(lawyer, _optionKey, _optionTone);
    }
}
