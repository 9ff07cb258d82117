namespace Pax.Tests.Game;

public sealed class BuildJobTests : IBuildJobListener, IBuildJobBonusProvider
{
    private readonly List<string> _told = [];
    private readonly BuildJobController _job;

    public BuildJobTests() => _job = new BuildJobController([1, 2], 60, this, this);

    public float Bonus { get; set; } = 1;
    void IBuildJobListener.OnBuildJobStarted() => _told.Add("starts");
    void IBuildJobListener.OnBuildJobUpdated(float progress) => _told.Add($"at {progress}");
    void IBuildJobListener.OnBuildJobSpeedChanged(int speedLevel) => _told.Add($"speed {speedLevel}");

    void IBuildJobListener.OnBuildJobFinished()
    {
        _told.Add("ends");
        _job.FinishJob();
    }

    [Fact]
    public void The_speed_of_a_build_is_the_factor_of_its_speed_level_times_the_bonus()
    {
        _job.StartJob();
        _job.SpeedUp();
        _job.SpeedUp();
        _job.Tick(7.5f);
        Assert.Equal((30, 22.5f), (_job.Duration, _job.RemainingDuration));

        Bonus = 1.5f;
        _job.Tick(5);
        Bonus = 0;
        _job.Tick(100);
        Assert.Equal((60, 30), (_job.Duration, _job.RemainingDuration));

        Bonus = 1;
        _job.SpeedDown();
        _job.Tick(30);
        _job.Tick(30);
        Assert.Equal(["starts", "speed 1", "speed 1", "at 0.25", "at 0.5", "at 0.5", "speed 0", "ends"], _told);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(7, 1)]
    [InlineData(-1, 0)]
    public void A_saved_build_with_an_unknown_speed_level_gets_the_nearest_one(int saved, int speed)
    {
        _job.Load(new BuildJobSaveModel { duration = 100, timeElapsed = 15, speedLevel = saved });
        Assert.Equal((speed, 0.25f), (_job.SpeedLevel, _job.Progress));
        Assert.True(_job.SpeedFactor > 0);
        Assert.Equal(["starts", "at 0.25"], _told);
    }
}
