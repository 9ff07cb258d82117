using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>What a <see cref="FinishWaitPopup"/> tells, and what its buttons do.</summary>
public interface IFinishWaitPopupDataService
{
    void SetUp();

    /// <summary>The picture of those who are busy.</summary>
    string GetPopupIcon();
    string GetPopupTitle();
    string GetPopupDescription();

    /// <summary>The name of what the player waits for.</summary>
    string GetElementName();
    string GetPurchaseButtonText();
    int GetInstantFinishPrice();
    float GetWaitTimeLeft();

    /// <summary>From 0 to 1.</summary>
    float GetWaitProgress();
    bool IsPurchaseBuildersButtonVisible();

    /// <summary>Told in each frame until the popup is hidden.</summary>
    void OnWaitTimeFinished();
    void OnFinishButtonClicked();
    void OnGoToBuildersShopButtonClicked();
}

/// <summary>Everybody is busy: how long still, what it costs to end it now, and where to get more hands.</summary>
public sealed class FinishWaitPopup : PaxMenu
{
    private Label _descriptionLabel = null!, _elementNameLabel = null!, _purchaseTextLabel = null!;
    private ProgressBar _progressBar = null!;
    private BuyButton _finishButton = null!;
    private Arrangement _moreHands = null!;
    private IFinishWaitPopupDataService? _dataService;
    private int _secondsShown;

    public void SetData(IFinishWaitPopupDataService dataService)
    {
        _dataService = dataService;
        dataService.SetUp();
        Popup!.Icon.Image = dataService.GetPopupIcon();
        Popup.Title.Text = dataService.GetPopupTitle();
        _descriptionLabel.Text = dataService.GetPopupDescription();
        _elementNameLabel.Text = dataService.GetElementName();
        _purchaseTextLabel.Text = dataService.GetPurchaseButtonText();
        _moreHands.Object.ActiveSelf = dataService.IsPurchaseBuildersButtonVisible();
        _secondsShown = -1;
        RefreshProgress(dataService);
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "", "builder",
        ui.Panel(_descriptionLabel = ui.Label("Description", TextStyle.Message)),
        ui.Panel(ui.Row(
            _finishButton = ui.Buy("FinishWaitButton", () => _dataService?.OnFinishButtonClicked(), eCurrencyType.GEMS, "UI_FINISH_NOW")
                .Size(112, GameLayout.ActionHeight),
            ui.Column(_elementNameLabel = ui.Label("ElementName", TextStyle.CardTitle), _progressBar = ui.Progress("WaitBar", "blue"))
                .Gap(2).Share()).Gap(8)),
        // At the left, too: neither this comes up where "Upgrade" was, nor a price of the shop in its place.
        _moreHands = ui.Row(ui.Button<ButtonBase>(
            "PurchaseBuildersButton", () => _dataService?.OnGoToBuildersShopButtonClicked(), Tone.Orange,
            _purchaseTextLabel = ui.Label("Text", TextStyle.Button)).Size(270, 52).Calm()));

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
        _progressBar.Label.Text = seconds.ToShortReadableTime(World.Texts, -1, TIME_UNIT.SECOND, TIME_UNIT.DAY);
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
