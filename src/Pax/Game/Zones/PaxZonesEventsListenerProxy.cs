using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;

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
public sealed class PaxZonesEventsListenerProxy(
    ISoundService sounds, IZonesSystem zones, GameSystem game, PaxPersistentModelLoadService saved, IBuildersService builders,
    PaxQuestSystem quests, World world) : IZonesEventsListenerProxy
{
    [Inject] private readonly UpgradeSigns _signs = null!;
    [Inject] private readonly IGameplayEventsListener _events = null!;
    [Inject] private readonly IZoneMenus _menus = null!;
    [Inject] private readonly ISeasonsSystem _seasons = null!;

    /// <summary>What only the game builds takes no taps until it stands, and while a game ends nothing does: its city may be gone.</summary>
    public void OnZoneClicked(ZoneController zone)
    {
        if (game.IsPlaying && zone is PaxZoneController { TakesTaps: true } known) _menus.Open(known);
    }

    public void OnZoneBuildStarted(ZoneController zone)
    {
        if (saved.IsLoading || zone is not PaxZoneController known) return;
        TellInTurn(
            () => _events.OnZoneBuildStarted(zone), () => sounds.PlaySound(PaxSounds.BUILDING_START),
            () => _menus.OnBuildStarted(known), _signs.Refresh, () => game.SaveGame());
    }

    public void OnZoneBuildFinished(ZoneController zone)
    {
        TellInTurn(() => Grow(zone), zone.RefreshZoneLogic);
        if (saved.IsLoading || zone is not PaxZoneController known) return;
        TellInTurn(
            () => _menus.Refresh(), () => RefreshNeighbours(zone), () => (zone as MeetingRoomController)?.TrySpawnClient(),
            () => _events.OnZoneBuildFinished(zone),
            () => quests.ActiveQuestGroup?.Refresh(), () => sounds.PlaySound(PaxSounds.BUILDING_FINISH),
            () => _menus.OnBuildFinished(known), () => builders.ReleaseFromZone(zone), _signs.Refresh,
            () => _seasons.CurrentSeason?.TryStartSeason(force: false), () => game.SaveGame());
    }

    /// <summary>One that fails keeps the others from nothing: least of all the builders at a site that is no more.</summary>
    private void TellInTurn(params Action[] listeners) =>
        world.Log.Tell((Action?)Delegate.Combine(listeners), static listener => listener(), "A build");

    private static void Grow(ZoneController zone)
    {
        if (zone is not BaseRoomController room) return;
        if (room.model.level == 1) room.LoadInitialImprovements();
        room.Improvements.CheckGoNextTier();
    }

    private void RefreshNeighbours(ZoneController zone)
    {
        foreach (var other in zones.All<PaxZoneController>()) TellInTurn(other.RefreshRoof);
        if (zone is CubicleController { Hierarchy.ParentZone: { } office })
            foreach (var next in office.Hierarchy.FindAll<PaxZoneController>()) next.TryShowLevelZero();
    }

    public void OnStorageUpdated(PaxZoneController zone) => _menus.OnStorageUpdated(zone);
}
