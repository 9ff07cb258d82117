using Autofac;
using Pax.Engine;
using Torvane.Frameworks.Achievements.Systems;
using Torvane.Messaging;

namespace Torvane.Frameworks.Achievements.Model
{
    /// <summary>The state of an achievement on the platform.</summary>
    /// <param name="Id">The platform's id, not the game's.</param>
    /// <param name="PercentCompleted">From 0 to 100.</param>
    public sealed record PlatformAchievement(string Id, bool IsCompleted, double PercentCompleted);

    /// <summary>The platform's service for achievements. Each method calls its callback once, on the frame loop.</summary>
    public interface IPlatformAchievements
    {
        bool IsSignedIn { get; }

        /// <summary>Loads all achievements. The callback gets null if that fails.</summary>
        void Load(Action<IReadOnlyList<PlatformAchievement>?> onAnswer);
        void ReportProgress(string id, double percent, Action<bool> onAnswer);
        void Increment(string id, int steps, Action<bool> onAnswer);
    }

    public interface IAchievementsContainer
    {
        /// <summary>Returns the platform's id for an achievement of the game, or "" if the platform doesn't have it.</summary>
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
    /// <summary>Registers the achievements. A game extends it, and registers the platform's ids of its achievements.</summary>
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
