using Autofac;
using Torvane.Frameworks.Achievements.Installer;
using Torvane.Frameworks.Achievements.Model;
using Torvane.Messaging;

namespace Torvane.Frameworks.Achievements.Systems;

/// <summary>Reports achievements to the platform iOS. Progress is sent as the percentage reached so far, not as an increment.</summary>
public sealed class iOSAchievementSystem(IAchievementsContainer container, IMessageBus messageBus, IPlatformAchievements? platform = null)
    : AchievementSystem(container, messageBus, platform)
{
    protected override void Send(IPlatformAchievements platform, string nativeId, int progressDelta, Action<bool> onAnswer) =>
        platform.ReportProgress(nativeId, progressDelta, onAnswer);
}

/// <summary>Installs achievements in games that also run on iOS. A game calls these methods in its own Load.</summary>
public abstract class DiiOSAchievementSystemInstaller : DiAchievementSystemInstaller
{
    protected static void InstalliOSystem(ContainerBuilder builder) =>
        Install<iOSAchievementSystem>(builder);
    protected virtual void InstalliOSContainer(ContainerBuilder builder) { }
}
