using Pax.Engine;
using Torvane.Core.Audio;

namespace Torvane.Pax.Game;

/// <summary>The menus that belong to zones.</summary>
public interface IZoneMenus
{
    void Open(PaxZoneController zone);
    void OnBuildStarted(PaxZoneController zone);

    /// <summary>Whatever is open may show the old level, or what research has moved out of the way.</summary>
    void Refresh();
    void OnBuildFinished(PaxZoneController zone);
    void OnStorageUpdated(PaxZoneController zone);
}

/// <summary>
/// Spreads what happens to a zone. Menus see the new level before guides hear of it, and the save comes last. What comes back
/// from a save was so before: nobody hears of it again.
/// </summary>
public sealed class PaxZonesEventsListenerProxy(ISoundService sounds) : IZonesEventsListenerProxy
{
    [Inject] private readonly IZonesSystem _zones = null!;
    [Inject] private readonly UpgradeSigns _signs = null!;
    [Inject] private readonly GameSystem _game = null!;
    [Inject] private readonly PaxPersistentModelLoadService _saved = null!;
    [Inject] private readonly IGameplayEventsListener _events = null!;
    [Inject] private readonly UIZonesAdapter _adapter = null!;
    [Inject(Optional = true)] private readonly IZoneMenus? _menus = null;
    [Inject(Optional = true)] private readonly IBuildersService? _builders = null;
    [Inject] private readonly NotificationsService _notifications = null!;
    [Inject] private readonly World _world = null!;

    /// <summary>What only the game builds takes no taps until it stands.</summary>
    public void OnZoneClicked(ZoneController zone)
    {
        _notifications.RemoveNotificationsFromSource(zone);
        if (zone is PaxZoneController { TakesTaps: true } known) _menus?.Open(known);
    }

    public void OnZoneBuildStarted(ZoneController zone)
    {
        if (_saved.IsLoading) return;
        _events.OnZoneBuildStarted(zone);
        sounds.PlaySound("ui_mainzone_start_build");
        if (zone is PaxZoneController known) _menus?.OnBuildStarted(known);
        _signs.Refresh();
        _game.SaveGame();
    }

    public void OnZoneBuildFinished(ZoneController zone)
    {
        if (zone is BaseRoomController room)
        {
            if (room.model.level == 1) room.LoadInitialImprovements();
            room.Improvements.CheckGoNextTier();
        }
        zone.RefreshZoneLogic();
        if (_saved.IsLoading) return;
        var known = zone as PaxZoneController;
        if (known is not null) _menus?.Refresh();
        foreach (var other in _zones.All<PaxZoneController>()) other.RefreshRoof();
        if (zone is CubicleController { Hierarchy.ParentZone: { } office })
            foreach (var next in office.Hierarchy.FindAll<PaxZoneController>()) next.TryShowLevelZero();
        _events.OnZoneBuildFinished(zone);
        if (known?.model.GetBuildDuration(known.model.level) > 0) TellThatItStands(known);
        sounds.PlaySound("ui_mainzone_finish_build");
        if (known is not null) _menus?.OnBuildFinished(known);
        _builders?.ReleaseFromZone(zone);
        _signs.Refresh();
        _game.SaveGame();
    }

    private void TellThatItStands(PaxZoneController zone) => _notifications.EnqueueNotification(new NotificationModel(
        zone, _world.Texts.Get("CONSTRUCTION_COMPLETED_TITLE", "NOTIFICATIONS"),
        string.Format(_world.Texts.Get("CONSTRUCTION_COMPLETED_DESC", "NOTIFICATIONS"), _adapter.GetNameWithNumber(zone.model.id)),
        _adapter.GetZoneIcon(zone), () => OnZoneClicked(zone)));

    public void OnStorageUpdated(PaxZoneController zone)
    {
        if (zone.model.template.zoneType == PaxZonesConstants.WAREHOUSE_SHELF_TYPE) _menus?.OnStorageUpdated(zone);
    }
}
