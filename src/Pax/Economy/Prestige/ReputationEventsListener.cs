using Pax.Engine;
using Torvane.Cameras;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>
/// Shows a popup when the player reaches a new reputation level, as soon as no guide or film is running. Rooms can't be tapped for a second
/// then, and afterwards show what the level has unlocked.
/// </summary>
public sealed class ReputationEventsListener(
    IReputationSystem reputation, CurrencyService currencies, ICameraService camera, ISelectService select, IZonesSystem zones,
    IAnalyticsProvider analytics, AnalyticToolsService analyticsTools, SceneObject scene, World world)
{
    /// <summary>Number of celebrations that keep the camera and taps locked now.</summary>
    private int _runningCelebrations;

    [Inject] private readonly ReputationLevelUpPopupController _popup = null!;
    [Inject] private readonly IGameplayEventsListener _gameplayEventsListener = null!;
    [Inject] private readonly ITutorialsSystem _tutorials = null!;

    public void Initialize()
    {
        reputation.LevelChanged += OnReputationLevelChanged;
        reputation.ProgressChanged += _ => currencies.AnnounceChange();
    }

    private void OnReputationLevelChanged(ReputationLevel level)
    {
        currencies.AnnounceChange();
        var isFirstLevel = level.level < 1;
        if (isFirstLevel) return;
        analytics.SendEvent(new RankEvent(level.visualLevel, analyticsTools.GetTimeInHoursFromRegister()));
        world.Loop.Start(() => WaitAndCelebrate(level));
    }

    private async AsyncTask WaitAndCelebrate(ReputationLevel level)
    {
        while (MustCelebrationWait()) await world.Loop.Until(() => !MustCelebrationWait(), scene.Lifetime);
        _runningCelebrations++;
        if (_runningCelebrations == 1)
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
            _runningCelebrations--;
            if (_runningCelebrations == 0 && scene.Exists())
            {
                camera.Unlock();
                select.Unlock();
            }
        }
        PaxZoneController.RefreshRoofs(zones);
        _gameplayEventsListener.OnReputationLevelUp(level.level, level.visualLevel);
    }

    /// <summary>Whether a celebration must wait for the end of a guide or film. It doesn't wait for another celebration.</summary>
    private bool MustCelebrationWait() => _runningCelebrations == 0 && (_tutorials.IsAnyTutorialRunning || select.ObjectNameFilter is not null);
}
