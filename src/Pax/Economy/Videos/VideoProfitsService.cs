using Pax.Engine;

namespace Torvane.Pax.Economy;

public interface IVideoProfitsService
{
    /// <summary>Seconds until the bonus of films ends; 0 if there is none now.</summary>
    float RemainingTime { get; }

    /// <summary>Bonus on what cases and VIPs bring now, as a share: 0.5 while <see cref="RemainingTime"/> is above 0, otherwise 0.</summary>
    float GetProfitsBonus();

    /// <summary>Bonus on what cases and VIPs bring after a film, in percent. The same whether or not it applies now.</summary>
    int GetProfitsBonusPercent();
    void OnProfitVideoWatched();
}

/// <summary>
/// Adds a bonus of 50% to what cases pay, for ten minutes after each film. Several films add up, to an hour at most. A helper for profits replaces
/// this bonus by his own.
/// </summary>
public sealed class VideoProfitsService(World world) : IVideoProfitsService
{
    public const float VIDEO_PROFITS_TIME_PER_VIDEO = 600, VIDEO_PROFITS_LIMIT_TIME = 3600, VIDEO_PROFITS_PERCENTAGE_BONUS = 0.5f;

    /// <summary>Raised when the bonus starts or ends.</summary>
    public event Action? Changed;

    public float RemainingTime { get; private set; }

    public float GetProfitsBonus() => RemainingTime > 0 ? VIDEO_PROFITS_PERCENTAGE_BONUS : 0;
    public int GetProfitsBonusPercent() => (int)(VIDEO_PROFITS_PERCENTAGE_BONUS * 100);

    public void OnProfitVideoWatched() => SetRemainingTime(RemainingTime + VIDEO_PROFITS_TIME_PER_VIDEO);

    public void Tick(float deltaTime) => SetRemainingTime(RemainingTime - deltaTime);

    public VideoProfitsSaveModel GeneratePersistentData() => new() { remainingTime = RemainingTime };
    public void LoadPersistentData(VideoProfitsSaveModel record) => SetRemainingTime(record.remainingTime);

    private void SetRemainingTime(float seconds)
    {
        var before = GetProfitsBonus();
        RemainingTime = Math.Clamp(seconds, 0, VIDEO_PROFITS_LIMIT_TIME);
        if (GetProfitsBonus() != before) world.Log.Tell(Changed, static listener => listener(), "Listener of VideoProfitsService.Changed");
    }
}

public sealed class VideoProfitsSaveModel { public float remainingTime; }
