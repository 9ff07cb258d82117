using Autofac;
using Torvane.Frameworks.Achievements.Installer;
using Torvane.Frameworks.Achievements.Model;
using Torvane.Messaging;

namespace Torvane.Frameworks.Achievements.Systems;

/// <summary>Takes what is reported for the whole share.</summary>
public sealed class iOSAchievementSystem(IAchievementsContainer container, IMessageBus messageBus, IPlatformAchievements? platform = null)
    : AchievementSystem(container, messageBus, platform)
{
    protected override void Send(IPlatformAchievements platform, string nativeId, int progressDelta, Action<bool> onAnswer) =>
        platform.ReportProgress(nativeId, progressDelta, onAnswer);
}

/// <summary>For a game that also runs on the second platform. Unless it says more, it runs on the first.</summary>
public abstract class DiiOSAchievementSystemInstaller : DiAchievementSystemInstaller
{
    protected static void InstalliOSystem(ContainerBuilder builder) =>
        Install<iOSAchievementSystem>(builder);
    protected virtual void InstalliOSContainer(ContainerBuilder builder) { }
}
