using Pax.Engine;
using Torvane.Online;
using static Torvane.Pax.Game.ProgressBlockedEvent;
using static Torvane.Pax.Game.ProgressZoneEvent;
using static Torvane.Pax.Game.SpendGemsEvent;

namespace Torvane.Pax.GameUi;

/// <summary>Answers what menus ask about zones (texts, pictures, prices, requirements), and starts builds for them.</summary>
public sealed partial class UIZonesAdapter(
    World world, PaxGameStaticModel gameStaticModel, ITimeToGemsService timeToGemsService, IZonesSystem zonesSystem,
    IBuildersService buildersService, IAnalyticsProvider analyticsProvider, AnalyticToolsService analyticsTools,
    IManagerService managers)
{
    /// <summary>Kind of the <see cref="Goods"/> that the player gets when he pays gems to finish a build at once.</summary>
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
    /// Pays for the zone's next level and starts it. A level that takes time needs a free team of builders: without one, nothing is paid,
    /// and a popup offers to finish another build. False if the level wasn't started.
    /// </summary>
    public bool LevelUpZone(PaxZoneController zone)
    {
        if (zone.Build.IsBuilding || zone.IsAtMaxLevel) return false;
        if (!ZoneNeedBuildersToBuild(zone)) return PayAndLevelUpZone(zone);
        if (buildersService.AnyIdle is not { } team)
        {
            SendAnalyticsOfBusyBuilders(zone);
            if (GetFirstZoneToFinishBuilding() is not null) _finishWaitPopup.Show(_buildFinishWait);
            return false;
        }
        if (!PayAndLevelUpZone(zone)) return false;
        return buildersService.PutToWork(team, zone);
    }

    private void SendAnalyticsOfBusyBuilders(PaxZoneController zone)
    {
        var cause = analyticsTools.GetFormatProgressBlockedNumericCause(
            eProgressBlockedNumericCause.BUILDERS, buildersService.BusyBuilders, buildersService.Builders.Count);
        analyticsProvider.SendEvent(new ProgressBlockedEvent(eProgressBlockedState.ZONE, TierOf(zone), cause, Hours));
    }

    public bool ZoneNeedBuildersToBuild(PaxZoneController zone) => zone.BuildDurationUnscaled > 0;

    public bool PayAndLevelUpZone(PaxZoneController zone)
    {
        if (zone.Build.IsBuilding || zone.IsAtMaxLevel) return false;
        if (!_currencyService.MoneyController.SpendAmount(zone.GetBuildMoneyCost(zone.model.level + 1))) return false;
        SendAnalyticsOfProgress(zone, eProgressZoneState.START);
        zone.Build.LevelUp();
        _gameplayEventsListener.OnZoneUpgradeStarted(zone);
        return true;
    }

    public int GetInstantBuildGemsCost(PaxZoneController zone) => timeToGemsService.GetGemsCost(zone.Build.RemainingTime);

    /// <summary>
    /// Finishes the zone's build for gems. The gems are spent even if the build ends by itself before the server has answered.
    /// </summary>
    /// <param name="upgrade">Whether analytics reports this as an upgrade, rather than as a new room.</param>
    /// <param name="onSuccess">Called once the server has taken the gems.</param>
    public void PurchaseInstantBuild(PaxZoneController zone, Action? onSuccess = null, bool upgrade = false)
    {
        if (!zone.Build.IsBuilding) return;
        var type = upgrade ? eSpendGamesEventType.SKIP_UPGRADE : eSpendGamesEventType.SKIP_BUILD;
        // Wait identifies the build for ZonesAdapterModule.FinishPaidBuild, which ends it after the payment.
        var endOfThisBuild = new Goods(EndOfBuild, 1, zone.model.id) { Wait = $"{zone.model.level}" };
        _purchasesService.FinishForGems(endOfThisBuild, GetInstantBuildGemsCost(zone), type, "Build", zone.model.id, () =>
        {
            RefreshMenusOnBuildFinished();
            SendAnalyticsOfProgress(zone, eProgressZoneState.ACCELERATE);
            onSuccess?.Invoke();
        });
    }

    public void RefreshMenusOnBuildFinished()
    {
        _uiSystem.Header.Refresh();
        _uiSystem.Refresh();
    }

    /// <summary>The share of the zone's build that is done, from 0 to 1.</summary>
    public float GetBuildProgress(PaxZoneController zone) =>
        zone.BuildDurationUnscaled is > 0 and var duration ? 1 - zone.Build.RemainingTime / duration : 1;

    /// <summary>The id by which videos for the zone's present build are counted, and the seconds that the whole build takes.</summary>
    public (string Id, int Seconds) GetBuildingVideoIdDuration(PaxZoneController zone) =>
        ($"{zone.model.id}_{zone.model.level}", (int)zone.BuildDurationUnscaled);

    public bool HasEnoughMoneyToLevelUp(PaxZoneController zone) => zone.HasEnoughCurrencyToBuild;
    public bool CanShowLevelUp(PaxZoneController zone) => _dependencies.ZoneMeetRequirementsToLevelUp(zone);
    public bool AreZoneDependenciesMet(PaxZoneController zone) =>
        _dependencies.IsVaultCapacityEnough(zone, levelAdd: 1) && _dependencies.AreAllDependenciesMet(zone);

    public PaxZoneController? GetVaultController() => zonesSystem.FindFirst<PaxZoneController>(
        static zone => zone.model.template.zoneType == PaxZonesConstants.VAULT_TYPE);
    public double GetVaultCapacity() => _currencyService.MoneyController.Capacity;
    public List<StatModel> GetZoneStats(BaseRoomController room) => _zonesStatsService.GetStatsForZone(room);

    /// <summary>The city's rooms of a category, or all rooms if it is null.</summary>
    public List<BaseRoomController> GetAvailableZonesOfType(string? category = null) =>
        zonesSystem.Find<BaseRoomController>(room => category is null || room.model.template.category == category);

    /// <summary>The rooms of a category, in the order of the table "zones". Logs an error if the city lacks one of them.</summary>
    public List<BaseRoomController> GetCategoryZonesOrdered(string category)
    {
        var rows = gameStaticModel.zones.Values.Where(row => row.category == category).ToList();
        List<BaseRoomController> rooms = [.. rows.Select(row => zonesSystem.Find(row.id)).OfType<BaseRoomController>()];
        if (rooms.Count < rows.Count)
        {
            var missing = rows.Select(row => row.id).Except(rooms.Select(room => room.model.id));
            world.Log.Error($"Table zones, category {category}: the city has no room {string.Join(", ", missing)}");
        }
        return rooms;
    }

    public List<PaxZoneController> GetBuildingZones() =>
        [.. zonesSystem.Find<PaxZoneController>(zone => zone.Build.IsBuilding).OrderBy(zone => zone.Build.RemainingTime)];

    /// <summary>The zone whose build will be the first to free a team of builders, or null. Zones built without a team don't count.</summary>
    public PaxZoneController? GetFirstZoneToFinishBuilding() =>
        GetBuildingZones().Find(zone => buildersService.Builders.Any(team => team.WorkingZone == zone));

    /// <summary>1 if the player can build or upgrade a zone of this category now, else 0. An empty category stands for all.</summary>
    public int GetBuildingCategoryAlerts(string category = "")
    {
        if (!buildersService.ThereIsAnyIdle) return 0;
        foreach (var zone in zonesSystem.All<PaxZoneController>())
            if (IsInCategory(zone, category) && CanLevelUpNow(zone)) return 1;
        return 0;
    }

    private static bool IsInCategory(PaxZoneController zone, string category) =>
        category == "" ? zone.model.template.category != "" : zone.model.template.category == category;

    private static bool CanLevelUpNow(PaxZoneController zone) => zone.IsBuilt ? zone.CanBeUpgraded
        : zone is { Build.IsBuilding: false, HasEnoughCurrencyToBuild: true, CanLevelUp: true };

    private float Hours => analyticsTools.GetTimeInHoursFromRegister();
    private static string TierOf(PaxZoneController zone) => zone.model.GetImprovementsTier(zone.model.level);

    private void SendAnalyticsOfProgress(PaxZoneController zone, eProgressZoneState state) =>
        analyticsProvider.SendEvent(new ProgressZoneEvent(state, TierOf(zone), analyticsTools.Rank, Hours));
}
