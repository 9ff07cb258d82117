using Pax.Engine;
using Torvane.Frameworks.Achievements.Events;
using Torvane.Frameworks.Achievements.Model;
using Torvane.Messaging;

namespace Torvane.Frameworks.Achievements.Systems;

/// <summary>
/// The player's achievements on his platform. While he is signed out, all changes are refused, and they aren't repeated later. This game
/// uses <see cref="AndroidAchievementSystem"/> directly.
/// </summary>
public interface IAchievementSystem
{
    bool IsUnlocked(string id);

    /// <summary>
    /// Asks the platform to complete an achievement, without waiting for its answer. Returns false if the achievement is unknown or the player is
    /// signed out.
    /// </summary>
    bool Unlock(string id);

    /// <summary>
    /// Asks the platform to add steps to an achievement, without waiting for its answer. Returns false if the achievement is unknown or the player is
    /// signed out.
    /// </summary>
    bool AddProgress(string id, int progressDelta);

    /// <summary>Percentage of the achievement that is complete, from 0 to 100. 0 if it is unknown or the player is signed out.</summary>
    double GetProgress(string id);
    PlatformAchievement? FindAchievement(string id);
}

/// <summary>Keeps a copy of the platform's list of achievements. Without a platform the list is empty, and all changes are refused.</summary>
public abstract class AchievementSystem(IAchievementsContainer container, IMessageBus messageBus, IPlatformAchievements? platform)
    : IAchievementSystem, IInitializable
{
    private IReadOnlyList<PlatformAchievement> _achievements = [];

    public void Initialize() => RefreshAchievements();

    public bool IsUnlocked(string id) => FindAchievement(id)?.IsCompleted == true;
    public double GetProgress(string id) => FindAchievement(id)?.PercentCompleted ?? 0;

    public PlatformAchievement? FindAchievement(string id) =>
        NativeIdIfSignedIn(id) is { } nativeId ? _achievements.FirstOrDefault(achievement => achievement.Id == nativeId) : null;

    /// <summary>
    /// Loads the list from the platform, and then calls <paramref name="onSuccess"/>. If loading fails or the player is signed out, there is no
    /// callback.
    /// </summary>
    public void RefreshAchievements(Action? onSuccess = null)
    {
        if (platform is { IsSignedIn: true }) platform.Load(achievements =>
        {
            if (achievements is null) return;
            _achievements = achievements;
            onSuccess?.Invoke();
        });
    }

    public bool Unlock(string id)
    {
        if (platform is null || NativeIdIfSignedIn(id) is not { } nativeId) return false;
        platform.ReportProgress(nativeId, 100, isOk =>
        {
            if (!isOk) return;
            messageBus.Notify(new AchievementUnlockedEvent(id, nativeId));
            RefreshAchievements();
        });
        return true;
    }

    public bool AddProgress(string id, int progressDelta)
    {
        if (platform is null || NativeIdIfSignedIn(id) is not { } nativeId) return false;
        Send(platform, nativeId, progressDelta, isOk =>
        {
            if (!isOk) return;
            messageBus.Notify(new AchievementProgressUpdatedEvent(id, nativeId, progressDelta));
            RefreshAchievements(() =>
            {
                if (GetProgress(id) >= 100) Unlock(id);
            });
        });
        return true;
    }

    /// <summary>Sends new progress to the platform: the number of new steps or the total, depending on what the platform expects.</summary>
    protected abstract void Send(IPlatformAchievements platform, string nativeId, int progressDelta, Action<bool> onAnswer);

    private string? NativeIdIfSignedIn(string id)
    {
        if (platform is not { IsSignedIn: true } || id == "") return null;
        var nativeId = container.GetAchivementNativeId(id);
        return nativeId == "" ? null : nativeId;
    }
}

/// <summary>Achievements on a platform that expects the number of new steps, and not the total.</summary>
public sealed class AndroidAchievementSystem(IAchievementsContainer container, IMessageBus messageBus, IPlatformAchievements? platform = null)
    : AchievementSystem(container, messageBus, platform)
{
    protected override void Send(IPlatformAchievements platform, string nativeId, int progressDelta, Action<bool> onAnswer) =>
        platform.Increment(nativeId, progressDelta, onAnswer);
}
