using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>A reputation, counted from 0, and as the player reads it. The amounts are stars within this level.</summary>
public readonly record struct ReputationLevel(
    int level, int visualLevel, float normalizedProgress, int localProgressAmount, int localTargetProgressAmount);

/// <summary>Empty in every save: the reputation follows from the stars, which lie among the counters.</summary>
public sealed class ReputationPersistentModel;

public interface IReputationSystem
{
    event Action<ReputationLevel>? LevelChanged;
    event Action<ReputationLevel>? ProgressChanged;

    int MaxLevel { get; }
    ReputationLevel GetReputationLevel();

    /// <summary>So many stars lead from this level to the next.</summary>
    int GetRequiredAmount(int level);
    float GetBaseSalary(ReputationLevel level);

    /// <summary>Tells what has changed since the last time. The first time is no news: so it stood when the game began.</summary>
    void Refresh();
}

public sealed class ReputationSystem(PaxGameStaticModel data, IPrestigeService prestige, World world) : IReputationSystem
{
    private ReputationLevel? _told;
    private (int Stars, ReputationLevel Level)? _known;

    public event Action<ReputationLevel>? LevelChanged;
    public event Action<ReputationLevel>? ProgressChanged;

    public int MaxLevel => Math.Max(0, StarsRequired.Length - 1);
    private int[] StarsRequired => data.GetReputationModel()?.starsRequired ?? [];

    public void Initialize()
    {
        _known = null;
        _told = null;
    }

    /// <summary>Asked in every frame, and worked out anew only with another star.</summary>
    public ReputationLevel GetReputationLevel()
    {
        var stars = prestige.CurrentPrestige;
        if (_known?.Stars != stars) _known = (stars, LevelOf(stars));
        return _known.Value.Level;
    }

    public int GetRequiredAmount(int level) => StarsFor(level + 1) - StarsFor(level);

    public float GetBaseSalary(ReputationLevel level) => data.GetReputationModel()?.baseSalary is { Length: > 0 } salaries
        ? salaries[Math.Clamp(level.level, 0, salaries.Length - 1)] : 0;

    public void Refresh()
    {
        var before = _told;
        var now = GetReputationLevel();
        _told = now;
        if (before is not { } last) return;
        if (last.level != now.level) world.Log.Tell(LevelChanged, listener => listener(now), "A new reputation");
        else if (last != now) world.Log.Tell(ProgressChanged, listener => listener(now), "A star");
    }

    private ReputationLevel LevelOf(int stars)
    {
        var level = 0;
        while (level < MaxLevel && stars >= StarsFor(level + 1)) level++;
        var since = stars - StarsFor(level);
        var needed = GetRequiredAmount(level);
        return new ReputationLevel(level, level + 1, level == MaxLevel ? 1 : (float)since / needed, since, needed);
    }

    /// <summary>How many stars lead to a level in all, counted from the table's first entry.</summary>
    private int StarsFor(int level) => StarsRequired is { Length: > 0 } stars
        ? Math.Max(stars[Math.Clamp(level, 0, stars.Length - 1)] - stars[0], 0) : 0;
}
