using Autofac;
using Torvane.Frameworks.Achievements.Model;
using Torvane.Frameworks.Achievements.Systems;

namespace torvane.game.Achievements;

/// <summary>
/// Example of an installer with one container of achievement ids for each platform. Only the one for Android is registered, since this class doesn't
/// override <see cref="Module.Load"/>.
/// </summary>
public sealed class DiAchievementSystemInstallerExampe : DiiOSAchievementSystemInstaller
{
    protected override void InstallAndroidContainer(ContainerBuilder builder) =>
        builder.RegisterType<AndroidAchievementsContainer>().As<IAchievementsContainer>().SingleInstance();
    protected override void InstalliOSContainer(ContainerBuilder builder) =>
        builder.RegisterType<iOSAchievementsContainer>().As<IAchievementsContainer>().SingleInstance();
}

public sealed class AndroidAchievementsContainer : IAchievementsContainer
{
    public string GetAchivementNativeId(string name) => name == "ACHIEVEMENT_01" ? "ANDROID_ID_OF_ACHIEVEMENT_01" : "";
}

public sealed class iOSAchievementsContainer : IAchievementsContainer
{
    public string GetAchivementNativeId(string name) => name == "ACHIEVEMENT_01" ? "IOS_ID_OF_ACHIEVEMENT_01" : "";
}
