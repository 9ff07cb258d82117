using Pax.Engine;
using Torvane.Online;
using static Torvane.Pax.Game.ProgressBlockedEvent;
using static Torvane.Pax.Game.ProgressZoneEvent;
using static Torvane.Pax.Game.SpendGemsEvent;

namespace Torvane.Pax.GameUi;

/// <summary>All that menus ask of the city, and what they start there. It keeps nothing: each answer is of now.</summary>
public sealed partial class UIZonesAdapter(
    World world, PaxGameStaticModel gameStaticModel, ITimeToGemsService timeToGemsService, IZonesSystem zonesSystem,
    IBuildersService buildersService, IAnalyticsProvider analyticsProvider, AnalyticToolsService analyticsTools,
    IManagerService managers)
{
    internal const string EndOfBuild = "end_of_build";

    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly CurrencyService _currencyService = null!;
    [Inject] private readonly PaxZoneDependenciesService _dependencies = null!;
    [Inject] private readonly PurchasesService _purchasesService = null!;
    [Inject] private readonly ZonesStatsService _zonesStatsService = null!;
    [Inject] private readonly IGameplayEventsListener _gameplayEventsListener = null!;
    [Inject] private readonly FinishWaitPopupController _finishWaitPopup = null!;
    [Inject] private readonly BuildFinishWaitPopupDataService _buildFinishWait = null!;
    [Inject] private readonly IInvestigationKnowledge _investigations = null!;

    /// <summary>
    /// Starts the next level for money. One that takes time needs a team; with all of them busy nothing is paid, and the player
    /// may end another build. False when nothing came of it.
    /// </summary>
    public bool LevelUpZone(PaxZoneController zone)
    {
        if (zone.Build.IsBuilding || zone.IsAtMaxLevel) return false;
        if (!ZoneNeedBuildersToBuild(zone)) return PayAndLevelUpZone(zone);
        if (buildersService.AnyIdle is { } team) return PayAndLevelUpZone(zone) && buildersService.PutToWork(team, zone);
        var cause = analyticsTools.GetFormatProgressBlockedNumericCause(
            eProgressBlockedNumericCause.BUILDERS, buildersService.BusyBuilders, buildersService.Builders.Count);
        analyticsProvider.SendEvent(new ProgressBlockedEvent(eProgressBlockedState.ZONE, TierOf(zone), cause, Hours));
        if (GetFirstZoneToFinishBuilding() is null) return false;
        _finishWaitPopup.Show(_buildFinishWait);
        return false;
    }

    public bool ZoneNeedBuildersToBuild(PaxZoneController zone) => zone.BuildDurationUnscaled > 0;

    public bool PayAndLevelUpZone(PaxZoneController zone)
    {
        if (zone.Build.IsBuilding || zone.IsAtMaxLevel) return false;
        if (!_currencyService.MoneyController.SpendAmount(zone.GetBuildMoneyCost(zone.model.level + 1))) return false;
        Tell(zone, eProgressZoneState.START);
        zone.Build.LevelUp();
        _gameplayEventsListener.OnZoneUpgradeStarted(zone);
        return true;
    }

    public int GetInstantBuildGemsCost(PaxZoneController zone) => timeToGemsService.GetGemsCost(zone.Build.RemainingTime);

    /// <summary>The build may end while the server still thinks about the gems; they are spent all the same.</summary>
    public void PurchaseInstantBuild(PaxZoneController zone, Action? onSuccess = null, bool upgrade = false)
    {
        if (!zone.Build.IsBuilding) return;
        var price = GetInstantBuildGemsCost(zone);
        var type = upgrade ? eSpendGamesEventType.SKIP_UPGRADE : eSpendGamesEventType.SKIP_BUILD;
        _purchasesService.SpendPremiumCurrency(CurrencyService.GEMS_CURRENCY, price, "Build", zone.model.id, () =>
        {
            RefreshMenusOnBuildFinished();
            analyticsProvider.SendEvent(new SpendGemsEvent(type, zone.model.id, analyticsTools.Rank, price));
            Tell(zone, eProgressZoneState.ACCELERATE);
            onSuccess?.Invoke();
        }, onNoCurrency: () => analyticsProvider.SendEvent(
            new LackGemsEvent(type, zone.model.id, analyticsTools.Rank, _currencyService.Gems)),
            brings: new Goods(EndOfBuild, 1, zone.model.id) { Wait = $"{zone.model.level}" });
    }

    /// <summary>Whatever is open may show the old level.</summary>
    public void RefreshMenusOnBuildFinished()
    {
        _uiSystem.Header.Refresh();
        _uiSystem.Refresh();
    }

    public float GetBuildProgress(PaxZoneController zone) =>
        zone.BuildDurationUnscaled is > 0 and var duration ? 1 - zone.Build.RemainingTime / duration : 1;

    /// <summary>The wait that videos may shorten, by its name, and its whole seconds.</summary>
    public (string Id, int Seconds) GetBuildingVideoIdDuration(PaxZoneController zone) =>
        ($"{zone.model.id}_{zone.model.level}", (int)zone.BuildDurationUnscaled);

    public bool HasEnoughMoneyToLevelUp(PaxZoneController zone) => zone.HasEnoughCurrencyToBuild;
    public bool CanShowLevelUp(PaxZoneController zone) => _dependencies.ZoneMeetRequirementsToLevelUp(zone);
    public bool AreZoneDependenciesMet(PaxZoneController zone) =>
        _dependencies.IsVaultCapacityEnough(zone, 1) && _dependencies.AreAllDependenciesMet(zone);

    public PaxZoneController? GetVaultController() => zonesSystem.FindFirst<PaxZoneController>(
        static zone => zone.model.template.zoneType == PaxZonesConstants.VAULT_TYPE);
    public double GetVaultCapacity() => _currencyService.MoneyController.Capacity;
    public List<StatModel> GetZoneStats(BaseRoomController room) => _zonesStatsService.GetStatsForZone(room);

    /// <summary>Without a category, all rooms.</summary>
    public List<BaseRoomController> GetAvailableZonesOfType(string? category = null) =>
        zonesSystem.Find<BaseRoomController>(room => category is null || room.model.template.category == category);

    /// <summary>As the table has them. Rows that the city has no room for are left out.</summary>
    public List<BaseRoomController> GetCategoryZonesOrdered(string category)
    {
        var rows = gameStaticModel.zones.Values.Where(row => row.category == category).ToList();
        List<BaseRoomController> rooms = [.. rows.Select(row => zonesSystem.Find(row.id)).OfType<BaseRoomController>()];
        if (rooms.Count < rows.Count) world.Log.Error($"Some zone of the category {category} is no room of the city");
        return rooms;
    }

    /// <summary>The next one to be ready comes first.</summary>
    public List<PaxZoneController> GetBuildingZones() =>
        [.. zonesSystem.Find<PaxZoneController>(zone => zone.Build.IsBuilding).OrderBy(zone => zone.Build.RemainingTime)];

    /// <summary>Of those that a team works on: the end of any other sets nobody free.</summary>
    public PaxZoneController? GetFirstZoneToFinishBuilding() =>
        GetBuildingZones().Find(zone => buildersService.Builders.Any(team => team.WorkingZone == zone));

    /// <summary>1 when something could be built or raised right now, in that category or in any.</summary>
    public int GetBuildingCategoryAlerts(string category = "")
    {
        if (!buildersService.ThereIsAnyIdle) return 0;
        foreach (var zone in zonesSystem.All<PaxZoneController>())
            if (category == "" ? zone.model.template.category != "" : zone.model.template.category == category)
                if (zone.IsBuilt ? zone.CanBeUpgraded
                    : zone is { Build.IsBuilding: false, HasEnoughCurrencyToBuild: true, CanLevelUp: true })
                    return 1;
        return 0;
    }

    private float Hours => analyticsTools.GetTimeInHoursFromRegister();
    private static string TierOf(PaxZoneController zone) => zone.model.GetImprovementsTier(zone.model.level);

    private void Tell(PaxZoneController zone, eProgressZoneState state) =>
        analyticsProvider.SendEvent(new ProgressZoneEvent(state, TierOf(zone), analyticsTools.Rank, Hours));
}
