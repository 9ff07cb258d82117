using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Texts and actions of the popup that appears when all teams of builders are busy. It offers to finish the build that ends first.
/// </summary>
public sealed class BuildFinishWaitPopupDataService(IBuildersService builders, World world) : IFinishWaitPopupDataService
{
    private PaxZoneController? _zone;

    [Inject] private readonly UIZonesAdapter _zones = null!;
    [Inject] private readonly FinishWaitPopupController _popup = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    public void SetUp() => _zone = _zones.GetFirstZoneToFinishBuilding();
    public string GetPopupIcon() => "builder";
    public string GetPopupTitle() => world.Texts.Get("UI_BUILDERS_BUSY_TITLE");
    public string GetPopupDescription() => world.Texts.Get("UI_BUILDERS_BUSY_DESC");
    public string GetElementName() => _zone is null ? "" : _zones.GetNameWithNumber(_zone.model.id);
    public string GetPurchaseButtonText() => world.Texts.Get("UI_HIRE_MORE_BUILDERS");
    public int GetInstantFinishPrice() => _zone is null ? 0 : _zones.GetInstantBuildGemsCost(_zone);
    public float GetWaitTimeLeft() => _zone is null || builders.ThereIsAnyIdle ? 0 : _zone.Build.RemainingTime;
    public float GetWaitProgress() => _zone is null ? 1 : _zones.GetBuildProgress(_zone);
    public bool IsPurchaseBuildersButtonVisible() => !builders.HasMaxBuilders;
    public void OnWaitTimeFinished() => _popup.HideMenu();

    public void OnFinishButtonClicked()
    {
        if (_zone is not null) _zones.PurchaseInstantBuild(_zone, () => _popup.HideMenu());
    }

    public void OnGoToBuildersShopButtonClicked() =>
        _uiSystem.OpenInstead(() => _uiSystem.Open("BuildersTab"), static top => top is FinishWaitPopup);
}
