using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Texts, numbers and actions of a <see cref="FinishWaitPopup"/>. There is one implementation for builders, and one for detectives.
/// </summary>
public interface IFinishWaitPopupDataService
{
    /// <summary>Called before all other methods, when the popup opens. Chooses the work that the popup is about.</summary>
    void SetUp();

    /// <summary>Name of the picture beside the title.</summary>
    string GetPopupIcon();
    string GetPopupTitle();
    string GetPopupDescription();

    /// <summary>Name of the thing that is being worked on, such as a room.</summary>
    string GetElementName();

    /// <summary>Text of the button that opens the shop for another team of builders or another detective.</summary>
    string GetPurchaseButtonText();

    /// <summary>Gems for finishing the work now.</summary>
    int GetInstantFinishPrice();

    /// <summary>Seconds until a team of builders or a detective is free, depending on the popup. 0 if one is free already.</summary>
    float GetWaitTimeLeft();

    /// <summary>The share of the work that is done, from 0 to 1.</summary>
    float GetWaitProgress();

    /// <summary>Whether the player can still buy another team of builders or another detective, depending on the popup.</summary>
    bool IsPurchaseBuildersButtonVisible();

    /// <summary>Called in each frame once no time is left, until the popup is closed.</summary>
    void OnWaitTimeFinished();
    void OnFinishButtonClicked();
    void OnGoToBuildersShopButtonClicked();
}

/// <summary>
/// A popup that appears when all teams of builders, or all detectives, are busy. It shows how long the player has to wait for one, and offers to
/// finish the work for gems or to buy another team or detective.
/// </summary>
public sealed class FinishWaitPopup : PaxMenu
{
    private Label _descriptionLabel = null!, _elementNameLabel = null!, _purchaseTextLabel = null!;
    private ProgressBar _progressBar = null!;
    private BuyButton _finishButton = null!;
    private ButtonBase _purchaseBuildersButton = null!;
    private IFinishWaitPopupDataService? _dataService;
    private int? _secondsShown;

    public void SetData(IFinishWaitPopupDataService dataService)
    {
        _dataService = dataService;
        dataService.SetUp();
        Popup!.Icon.Image = dataService.GetPopupIcon();
        Popup.Title.Text = dataService.GetPopupTitle();
        _descriptionLabel.Text = dataService.GetPopupDescription();
        _elementNameLabel.Text = dataService.GetElementName();
        _purchaseTextLabel.Text = dataService.GetPurchaseButtonText();
        // The whole row disappears, so that it leaves no gap.
        _purchaseBuildersButton.Object.Parent!.ActiveSelf = dataService.IsPurchaseBuildersButtonVisible();
        _secondsShown = null;
        RefreshProgress(dataService);
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "", "builder",
        ui.Panel(_descriptionLabel = ui.Label("Description", TextStyle.Message)),
        ui.Panel(ui.Row(
            _finishButton = ui.Buy("FinishWaitButton", () => _dataService?.OnFinishButtonClicked(), eCurrencyType.GEMS, "UI_FINISH_NOW")
                .Size(112, GameLayout.ActionHeight),
            ui.Column(_elementNameLabel = ui.Label("ElementName", TextStyle.CardTitle), _progressBar = ui.Progress("WaitBar", "blue"))
                .Gap(2).Share()).Gap(8)),
        // At the left, so that a double click hits neither this button after "Upgrade", nor a price in the shop after this button.
        ui.Row(_purchaseBuildersButton = ui.Button<ButtonBase>(
            "PurchaseBuildersButton", () => _dataService?.OnGoToBuildersShopButtonClicked(), Tone.Orange,
            _purchaseTextLabel = ui.Label("Text", TextStyle.Button)).Size(270, 52).IgnoreStrayClicks()));

    protected override void TickInternal(float deltaTime)
    {
        if (_dataService is null) return;
        RefreshProgress(_dataService);
        if (_dataService.GetWaitTimeLeft() <= 0) _dataService.OnWaitTimeFinished();
    }

    private void RefreshProgress(IFinishWaitPopupDataService data)
    {
        _finishButton.SetPrice(data.GetInstantFinishPrice());
        _progressBar.Value = data.GetWaitProgress();
        var seconds = (int)MathF.Ceiling(Math.Max(0, data.GetWaitTimeLeft()));
        if (seconds == _secondsShown) return;
        _secondsShown = seconds;
        _progressBar.Label.Text = seconds.ToShortReadableTime(World.Texts, maxTimeUnits: -1, TIME_UNIT.SECOND, TIME_UNIT.DAY);
    }
}

public sealed class FinishWaitPopupController : MenuController<FinishWaitPopup>
{
    public void Show(IFinishWaitPopupDataService dataService)
    {
        menu.SetData(dataService);
        ShowMenu();
    }
}
