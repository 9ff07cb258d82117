using Autofac;
using torvane.game.Achievements;
using Torvane.Frameworks.Achievements.Events;
using Torvane.Frameworks.Achievements.Model;
using Torvane.Frameworks.Achievements.Systems;

namespace Pax.Tests.Online;

public sealed class AchievementTests : IDisposable
{
    /// <summary>Ten steps make one achievement. It answers when it is asked to.</summary>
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
    public void The_last_step_unlocks()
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
    public void Another_platform_takes_what_is_reported_for_the_whole()
    {
        var achievements = new iOSAchievementSystem(_platform, _game.Bus, _platform);
        Assert.True(achievements.AddProgress("NAPS", 30) && achievements.AddProgress("NAPS", 40));
        Assert.Equal(40, achievements.GetProgress("NAPS"));
    }

    /// <summary>Some platforms have none, and the game starts all the same.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_game_says_what_the_platform_calls_them_and_has_them_from_the_start(bool hasPlatform)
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
    public void Nobody_hears_of_what_the_platform_has_not_taken()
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
