using Autofac;
using torvane.game.Achievements;
using Torvane.Frameworks.Achievements.Events;
using Torvane.Frameworks.Achievements.Model;
using Torvane.Frameworks.Achievements.Systems;

namespace Pax.Tests.Online;

public sealed class AchievementTests : IDisposable
{
    /// <summary>A platform with one achievement of ten steps, which the game calls "NAPS".</summary>
    private sealed class Platform : IPlatformAchievements, IAchievementsContainer
    {
        private double _percent;

        public bool IsSignedIn { get; set; } = true;
        public bool IsDown { get; set; }
        public string GetAchivementNativeId(string name) => name == "NAPS" ? "native" : "";
        public int TimesLoaded { get; private set; }

        public void Load(Action<IReadOnlyList<PlatformAchievement>?> onAnswer)
        {
            TimesLoaded++;
            onAnswer([new("native", _percent >= 100, _percent)]);
        }

        public void Increment(string id, int steps, Action<bool> onAnswer) => ReportProgress(id, _percent + 10 * steps, onAnswer);

        public void ReportProgress(string id, double percent, Action<bool> onAnswer)
        {
            if (!IsDown) _percent = percent;
            onAnswer(!IsDown);
        }
    }

    private readonly Game _game = new();
    private readonly Platform _platform = new();
    private readonly List<AchievementEvent> _events = [];
    private readonly AndroidAchievementSystem _achievements;

    public AchievementTests()
    {
        _game.Bus.Subscribe<AchievementUnlockedEvent>(_events.Add);
        _game.Bus.Subscribe<AchievementProgressUpdatedEvent>(_events.Add);
        _achievements = new AndroidAchievementSystem(_platform, _game.Bus, _platform);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void An_achievement_is_unlocked_by_its_last_step()
    {
        _achievements.Initialize();
        Assert.True(_achievements.AddProgress("NAPS", 4));
        Assert.Equal((40, false), (_achievements.GetProgress("NAPS"), _achievements.IsUnlocked("NAPS")));
        Assert.True(_achievements.AddProgress("NAPS", 6));
        Assert.True(_achievements.IsUnlocked("NAPS"));
        Assert.Equal(
            [new AchievementProgressUpdatedEvent("NAPS", "native", 4), new AchievementProgressUpdatedEvent("NAPS", "native", 6),
             new AchievementUnlockedEvent("NAPS", "native")], _events);
    }

    [Fact]
    public void Progress_of_an_achievement_is_reported_on_iOS_as_a_total_percentage()
    {
        var achievements = new iOSAchievementSystem(_platform, _game.Bus, _platform);
        Assert.True(achievements.AddProgress("NAPS", 30) && achievements.AddProgress("NAPS", 40));
        Assert.Equal(40, achievements.GetProgress("NAPS"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_achievement_can_be_unlocked_only_if_the_platform_supports_achievements(bool hasPlatform)
    {
        using var game = new Game(more: builder =>
        {
            builder.RegisterModule<DiAchievementSystemInstallerExampe>();
            if (hasPlatform) builder.RegisterInstance(_platform).As<IPlatformAchievements>();
        });
        Assert.Equal(hasPlatform ? 1 : 0, _platform.TimesLoaded);
        var achievements = game.Services.Resolve<IAchievementSystem>();
        Assert.Equal((hasPlatform, false), (achievements.Unlock("ACHIEVEMENT_01"), achievements.Unlock("NAPS")));
        Assert.False(!hasPlatform && achievements.AddProgress("ACHIEVEMENT_01", 1));
    }

    [Fact]
    public void No_event_is_sent_for_an_achievement_that_the_platform_has_not_accepted()
    {
        Assert.False(_achievements.Unlock("WALKS") || _achievements.Unlock(""));
        _platform.IsDown = true;
        Assert.True(_achievements.Unlock("NAPS"));
        _platform.IsSignedIn = false;
        Assert.False(_achievements.AddProgress("NAPS", 1));
        Assert.Null(_achievements.FindAchievement("NAPS"));
        Assert.Empty(_events);
    }
}
