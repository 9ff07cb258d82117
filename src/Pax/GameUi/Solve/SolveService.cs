using Pax.Engine;
using Torvane.Cameras;
using Torvane.Online;
using Torvane.UI;
using static Torvane.Pax.Game.ProgressBlockedEvent;

namespace Torvane.Pax.GameUi;

/// <summary>Takes the player to whatever keeps something from going on. An id that names nothing leads nowhere.</summary>
public interface ISolveService
{
    void FocusOnZoneDependency(string zoneId);

    /// <summary>Within the catalogue: the room is chosen there, and the camera stays.</summary>
    void FocusOnZoneDependencyBuildingsMenu(string zoneId);
    void FocusOnInvestigationDependency(string investigationId);

    /// <summary>Chooses it in the menu of research, or tells what reputation it takes.</summary>
    void FocusOnInvestigation(string investigationId);
    void FocusOnImprovementDependency(string improvementId);
    void FocusOnPetDependency(string petId);
    void FocusOnPerson(int personId);

    /// <summary>Closes all menus, goes to the room and opens its own.</summary>
    /// <param name="furniture">The kind of piece that is chosen there; without one it is the first that can be had.</param>
    void FocusOnZone(string zoneId, string furniture = "");
}

/// <summary>The menu of research.</summary>
public interface IInvestigationsMenu
{
    Menu Menu { get; }
    Sequence ShowMenu();

    /// <summary>As if the player had tapped it there.</summary>
    void SelectInvestigation(string investigationId);

    /// <summary>What it takes is more than the vault can hold.</summary>
    bool IsVaultTooSmall(string investigationId);
}

public sealed class SolveService(
    World world, PaxGameStaticModel data, IZonesSystem zones, PaxZoneDependenciesService dependencies, SceneObject scene,
    IPaxCameraService camera, ISelectService select, PaxPeopleSystem people, IAnalyticsProvider analytics,
    AnalyticToolsService analyticsTools) : ISolveService
{
    private const float MoveSeconds = 0.2f;

    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly ZoneCamera _zoneCamera = null!;
    [Inject] private readonly IZonesEventsListenerProxy _zoneEvents = null!;
    [Inject] private readonly GenericPopupController _popup = null!;
    [Inject] private readonly IInvestigationKnowledge _investigations = null!;
    [Inject] private readonly IInvestigationsMenu _investigationsMenu = null!;
    [Inject] private readonly IBuildingsMenu _buildingsMenu = null!;

    public void FocusOnZone(string zoneId, string furniture = "") => GuideTo(async () =>
    {
        if (!await _uiSystem.CloseMenus(static _ => true) || zones.Find(zoneId) is not PaxZoneController zone) return;
        _zoneCamera.LookAt(zone, MoveSeconds);
        await world.Loop.Seconds(MoveSeconds, scene.Lifetime);
        _zoneEvents.OnZoneClicked(zone);
        if (furniture != "") (_uiSystem.CurrentMenuInStack as BaseRoomMenu)?.Choose(furniture);
    });

    public void FocusOnZoneDependency(string zoneId)
    {
        if (zones.Find(zoneId) is not PaxZoneController zone) return;
        if (FindBlockingZone(zone) is { } blocking) FocusOnZone(blocking);
        else if (!dependencies.AreInvestigationDependenciesMet(zone))
            FocusOnInvestigation(zone.model.GetInvestigationRequired(zone.model.level + 1),
                eProgressBlockedState.ZONE, zone.model.GetImprovementsTier(zone.model.level));
    }

    public void FocusOnZoneDependencyBuildingsMenu(string zoneId)
    {
        if (zones.Find(zoneId) is not PaxZoneController zone) return;
        if (FindBlockingZone(zone) is { } blocking) _buildingsMenu.SelectWidget(zones.Find(blocking) as BaseRoomController);
        else if (!dependencies.AreInvestigationDependenciesMet(zone))
            FocusOnInvestigation(zone.model.GetInvestigationRequired(zone.model.NextLevel));
    }

    public void FocusOnInvestigationDependency(string investigationId)
    {
        if (data.GetInvestigation(investigationId) is not { } row) return;
        if (row.parentId != "" && !IsKnown(row.parentId, row.parentLevel))
        {
            TellBlocked(eProgressBlockedState.INVESTIGATION, row.id, row.parentId);
            ShowInvestigation(row.parentId);
        }
        else if (_investigationsMenu.IsVaultTooSmall(investigationId)) FocusOnZone(PaxZonesConstants.VAULT_ID);
    }

    public void FocusOnInvestigation(string investigationId) => FocusOnInvestigation((investigationId, 1));

    /// <summary>
    /// Leads to the research that a piece of furniture asks for. If that is done, only money can be missing, so it leads to the vault.
    /// </summary>
    public void FocusOnImprovementDependency(string improvementId)
    {
        if (data.GetImprovement(improvementId) is not { } row) return;
        if (IsKnown(row.requiredInvestigationId, row.requiredInvestigationLevel)) FocusOnZone(PaxZonesConstants.VAULT_ID);
        else FocusOnInvestigation((row.requiredInvestigationId, row.requiredInvestigationLevel), eProgressBlockedState.ZONE, improvementId);
    }

    public void FocusOnPetDependency(string petId)
    {
        if (data.GetPetModel(petId) is not { } row) return;
        if (!IsKnown(row.requiredInvestigationID, row.requiredInvestigationLevel))
            FocusOnInvestigation((row.requiredInvestigationID, row.requiredInvestigationLevel));
        else if (row.requiredZoneID != "" && !(zones.Find(row.requiredZoneID)?.model.level >= row.requiredZoneLevel))
            FocusOnZone(row.requiredZoneID);
    }

    public void FocusOnPerson(int personId)
    {
        if (people.Find(personId)?.View is { } view) camera.CenterOnPoint(view.Position, 0.2f, 0.5f);
    }

    /// <summary>Another zone that has to grow first, or the vault when the price doesn't fit into it.</summary>
    private string? FindBlockingZone(PaxZoneController zone) =>
        !dependencies.AreZoneDependenciesMet(zone) ? zone.model.GetZoneRequired(zone.model.level + 1)
        : dependencies.AreInvestigationDependenciesMet(zone) && !dependencies.IsVaultCapacityEnough(zone, 1) ? PaxZonesConstants.VAULT_ID
        : null;

    private bool IsKnown(string investigationId, int level) =>
        investigationId == "" || _investigations.IsInvestigationUnlocked(investigationId, level);

    /// <summary>Leads to that research. If the player's reputation isn't enough for it, a popup says which one is.</summary>
    private void FocusOnInvestigation((string Id, int Level) required, eProgressBlockedState? blocked = null, string itemId = "")
    {
        if (!_investigations.IsReputationReached(required.Id))
        {
            var level = data.GetInvestigation(required.Id)?.GetReputationFor(required.Level);
            _popup.ShowMenu(world.Texts.Get("UI_REPUTATION_NEEDED_TITLE"),
                string.Format(world.Texts.Get("UI_IMPROVEMENT_REPUTATION_REQ_LONG"), level), world.Texts.Get("UI_CONTINUE"), showIcon: true);
            return;
        }
        if (blocked is { } state) TellBlocked(state, itemId, required.Id);
        ShowInvestigation(required.Id);
    }

    private void ShowInvestigation(string investigationId) => GuideTo(async () =>
    {
        if (!await _uiSystem.CloseMenus(top => top != _investigationsMenu.Menu)) return;
        if (!_investigationsMenu.Menu.IsVisible) await _investigationsMenu.ShowMenu().Ended;
        _investigationsMenu.SelectInvestigation(investigationId);
    });

    /// <summary>On the way the player can neither tap nor pan. However it ends, afterwards he can.</summary>
    private void GuideTo(Func<AsyncTask> goal) => world.Loop.Start(async () =>
    {
        camera.Lock();
        select.LockAll();
        using var way = _uiSystem.BeginWay();
        try { await goal(); }
        finally
        {
            camera.Unlock();
            select.Unlock();
        }
    });

    private void TellBlocked(eProgressBlockedState state, string itemId, string cause) =>
        analytics.SendEvent(new ProgressBlockedEvent(state, itemId, cause, analyticsTools.GetTimeInHoursFromRegister()));
}
