using Autofac;
using Pax.Engine;
using Torvane.Frameworks.Achievements.Systems;
using Torvane.Messaging;

namespace Torvane.Frameworks.Achievements.Model
{
    /// <summary>An achievement as the platform knows it.</summary>
    public sealed record PlatformAchievement(string Id, bool IsCompleted, double PercentCompleted);

    /// <summary>Where the platform keeps them. Each question is answered once, on the frame loop.</summary>
    public interface IPlatformAchievements
    {
        bool IsSignedIn { get; }
        void Load(Action<IReadOnlyList<PlatformAchievement>?> onAnswer);
        void ReportProgress(string id, double percent, Action<bool> onAnswer);
        void Increment(string id, int steps, Action<bool> onAnswer);
    }

    public interface IAchievementsContainer
    {
        /// <summary>What the platform calls it; empty for one that it doesn't know.</summary>
        string GetAchivementNativeId(string name);
    }
}

namespace Torvane.Frameworks.Achievements.Events
{
    public abstract record AchievementEvent(string Id, string NativeId) : IMessageBusEvent;
    public sealed record AchievementUnlockedEvent(string Id, string NativeId) : AchievementEvent(Id, NativeId);
    public sealed record AchievementProgressUpdatedEvent(string Id, string NativeId, int ProgressDelta) : AchievementEvent(Id, NativeId);
}

namespace Torvane.Frameworks.Achievements.Installer
{
    /// <summary>A game says what the platform calls its achievements.</summary>
    public abstract class DiAchievementSystemInstaller : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            InstallAndroidSystem(builder);
            InstallAndroidContainer(builder);
        }

        protected static void InstallAndroidSystem(ContainerBuilder builder) =>
            Install<AndroidAchievementSystem>(builder);
        protected abstract void InstallAndroidContainer(ContainerBuilder builder);

        protected static void Install<T>(ContainerBuilder builder) where T : AchievementSystem
        {
            builder.RegisterType<T>().AsSelf().As<IAchievementSystem>().SingleInstance();
            builder.MakeAtStart<T>();
        }
    }
}
