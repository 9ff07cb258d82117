using Pax.Engine;

namespace Torvane.Pax.Economy;

public interface IVideoProfitsService
{
    /// <summary>In seconds.</summary>
    float RemainingTime { get; }

    /// <summary>A share of all profits.</summary>
    float GetProfitsBonus();

    /// <summary>What each video promises.</summary>
    int GetProfitsBonusPercent();
    void OnProfitVideoWatched();
}

/// <summary>Each video makes all profits half as large again for ten minutes, an hour at most.</summary>
public sealed class VideoProfitsService(World world) : IVideoProfitsService
{
    public const float VIDEO_PROFITS_TIME_PER_VIDEO = 600, VIDEO_PROFITS_LIMIT_TIME = 3600, VIDEO_PROFITS_PERCENTAGE_BONUS = 0.5f;

    /// <summary>The boost began or ended.</summary>
    public event Action? Changed;

    public float RemainingTime { get; private set; }

    public float GetProfitsBonus() => RemainingTime > 0 ? VIDEO_PROFITS_PERCENTAGE_BONUS : 0;
    public int GetProfitsBonusPercent() => (int)(VIDEO_PROFITS_PERCENTAGE_BONUS * 100);

    public void OnProfitVideoWatched() => Set(RemainingTime + VIDEO_PROFITS_TIME_PER_VIDEO);

    /// <summary>It runs out in one step too, however long the player was away.</summary>
    public void Tick(float deltaTime) => Set(RemainingTime - deltaTime);

    public VideoProfitsSaveModel GeneratePersistentData() => new() { remainingTime = RemainingTime };
    public void LoadPersistentData(VideoProfitsSaveModel record) => Set(record.remainingTime);

    private void Set(float seconds)
    {
        var before = GetProfitsBonus();
        RemainingTime = Math.Clamp(seconds, 0, VIDEO_PROFITS_LIMIT_TIME);
        if (GetProfitsBonus() != before) world.Log.Tell(Changed, static listener => listener(), "A boost");
    }
}

/// <summary>The boost that videos gave, as it is saved.</summary>
public sealed class VideoProfitsSaveModel { public float remainingTime; }
