using Pax.Engine;
using Torvane.Cameras;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>
/// Celebrates a new reputation, once neither a guide nor a film leads the player. For a second nothing else can be tapped, then the
/// city shows what has been opened.
/// </summary>
public sealed class ReputationEventsListener(
    IReputationSystem reputation, CurrencyService currencies, ICameraService camera, ISelectService select, IZonesSystem zones,
    IAnalyticsProvider analytics, AnalyticToolsService analyticsTools, SceneObject scene, World world)
{
    private int _moments;

    [Inject] private readonly ReputationLevelUpPopupController _popup = null!;
    [Inject] private readonly IGameplayEventsListener _gameplayEventsListener = null!;
    [Inject] private readonly ITutorialsSystem _tutorials = null!;

    public void Initialize()
    {
        reputation.LevelChanged += OnReputationLevelChanged;
        reputation.ProgressChanged += _ => currencies.Refresh();
    }

    private void OnReputationLevelChanged(ReputationLevel level)
    {
        currencies.Refresh();
        if (level.level < 1) return;
        analytics.SendEvent(new RankEvent(level.visualLevel, analyticsTools.GetTimeInHoursFromRegister()));
        world.Loop.Start(() => Celebrate(level));
    }

    /// <summary>
    /// However it ends, taps and camera are free again once the last such moment is over. With the scene they are gone, too.
    /// </summary>
    private async AsyncTask Celebrate(ReputationLevel level)
    {
        while (IsPlayerLed()) await world.Loop.Until(() => !IsPlayerLed(), scene.Lifetime);
        if (_moments++ == 0)
        {
            camera.Lock();
            select.LockAll();
        }
        try
        {
            _popup.Show(level);
            await world.Loop.Seconds(1, scene.Lifetime);
        }
        finally
        {
            if (--_moments == 0 && scene.Exists())
            {
                camera.Unlock();
                select.Unlock();
            }
        }
        foreach (var zone in zones.All<PaxZoneController>()) zone.RefreshRoof();
        _gameplayEventsListener.OnReputationLevelUp(level.level, level.visualLevel);
    }

    /// <summary>A guide or a film leads the player, and not a celebration of this class.</summary>
    private bool IsPlayerLed() => _moments == 0 && (_tutorials.IsAnyTutorialRunning || select.ObjectNameFilter is not null);
}
