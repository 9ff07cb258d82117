using Autofac;
using Torvane.Frameworks.Achievements.Installer;
using Torvane.Frameworks.Achievements.Model;
using Torvane.Messaging;

namespace Torvane.Frameworks.Achievements.Systems;

/// <summary>
/// Reports achievements to the platform iOS, which expects the percentage reached so far. Pass that to <see cref="AchievementSystem.AddProgress"/>,
/// and not the increase.
/// </summary>
public sealed class iOSAchievementSystem(IAchievementsContainer container, IMessageBus messageBus, IPlatformAchievements? platform = null)
    : AchievementSystem(container, messageBus, platform)
{
    protected override void Send(IPlatformAchievements platform, string nativeId, int progressDelta, Action<bool> onAnswer) =>
        platform.ReportProgress(nativeId, progressDelta, onAnswer);
}

/// <summary>
/// Base of the module that registers the achievements of a game that also runs on iOS. By default the ones for Android are registered. For iOS, the
/// game overrides Load and calls these methods instead.
/// </summary>
public abstract class DiiOSAchievementSystemInstaller : DiAchievementSystemInstaller
{
    protected static void InstalliOSystem(ContainerBuilder builder) =>
        Install<iOSAchievementSystem>(builder);
    protected virtual void InstalliOSContainer(ContainerBuilder builder) { }
}
