using Pax.Engine;
using Torvane.Frameworks.Achievements.Events;
using Torvane.Frameworks.Achievements.Model;
using Torvane.Messaging;

namespace Torvane.Frameworks.Achievements.Systems;

/// <summary>
/// The player's achievements at his platform. Whoever is signed out is refused, and nothing is sent again later. This game only asks for
/// the class below.
/// </summary>
public interface IAchievementSystem
{
    bool IsUnlocked(string id);

    /// <summary>True when the platform was told, as with <see cref="AddProgress"/>.</summary>
    bool Unlock(string id);
    bool AddProgress(string id, int progressDelta);

    /// <summary>From 0 to 100.</summary>
    double GetProgress(string id);
    PlatformAchievement? FindAchievement(string id);
}

/// <summary>Made as the game starts, so that the list is there early. Where there is no platform, nothing is known and all is refused.</summary>
public abstract class AchievementSystem(IAchievementsContainer container, IMessageBus messageBus, IPlatformAchievements? platform)
    : IAchievementSystem, IInitializable
{
    private IReadOnlyList<PlatformAchievement> _achievements = [];

    public void Initialize() => RefreshAchievements();

    public bool IsUnlocked(string id) => FindAchievement(id)?.IsCompleted == true;
    public double GetProgress(string id) => FindAchievement(id)?.PercentCompleted ?? 0;

    public PlatformAchievement? FindAchievement(string id) =>
        NativeIdOf(id) is { } nativeId ? _achievements.FirstOrDefault(achievement => achievement.Id == nativeId) : null;

    /// <summary>Goes on once the platform has answered a list.</summary>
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
        if (platform is null || NativeIdOf(id) is not { } nativeId) return false;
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
        if (platform is null || NativeIdOf(id) is not { } nativeId) return false;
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

    protected abstract void Send(IPlatformAchievements platform, string nativeId, int progressDelta, Action<bool> onAnswer);

    private string? NativeIdOf(string id) =>
        platform is { IsSignedIn: true } && id != "" && container.GetAchivementNativeId(id) is not "" and var nativeId ? nativeId : null;
}

/// <summary>For a platform that is told how many steps came, not how many there are.</summary>
public sealed class AndroidAchievementSystem(IAchievementsContainer container, IMessageBus messageBus, IPlatformAchievements? platform = null)
    : AchievementSystem(container, messageBus, platform)
{
    protected override void Send(IPlatformAchievements platform, string nativeId, int progressDelta, Action<bool> onAnswer) =>
        platform.Increment(nativeId, progressDelta, onAnswer);
}
