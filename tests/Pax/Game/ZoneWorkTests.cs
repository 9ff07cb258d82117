namespace Pax.Tests.Game;

public sealed class ZoneWorkTests : IDisposable, ITimedJobEventsListener, ITimedJobSpeedFactorService
{
    private readonly TestZones _city = new();
    private readonly List<string> _told = [];
    private float _speed = 1;

    public ZoneWorkTests()
    {
        _city.AddView("SHELF_FOOD", level: 1);
        _city.LoadScene();
    }

    public void Dispose() => _city.Dispose();

    float ITimedJobSpeedFactorService.GetSpeedFactor() => _speed;
    void ITimedJobEventsListener.OnJobStarted(TimedJobController job) => _told.Add($"begun after {_city.Told()}");
    void ITimedJobEventsListener.OnJobProgress(TimedJobController job) { }
    void ITimedJobEventsListener.OnJobFinished(TimedJobController job) => _told.Add($"done after {_city.Told()}");

    [Fact]
    public void A_job_in_a_room_takes_the_time_of_the_tables_divided_by_its_present_speed()
    {
        var shelf = _city["SHELF_FOOD"];
        var seconds = shelf.model.GetJobDuration(1);
        var job = shelf.TimedJobs.CreateJobWithSpeedFactor(this, 0, this);
        job.Start();
        _city.Play(seconds / 2);
        _speed = 2;
        _city.Play(seconds / 4 - 0.5);
        Assert.False(job.IsFinished);
        _city.Play(1);
        Assert.Equal(["begun after SHELF_FOOD in use", "done after SHELF_FOOD out of use"], _told);
        Assert.Empty(_city.Jobs.CurrentJobs);
    }

    [Fact]
    public void Jobs_continue_after_loading_and_are_dropped_if_their_room_is_removed()
    {
        var shelf = _city["SHELF_FOOD"];
        var seconds = shelf.model.GetJobDuration(1);
        shelf.TimedJobs.CreateJob(this).Load(new TimedJobSaveModel { timeElapsed = seconds - 2 });
        _city.Play(2.5);
        Assert.Equal(["begun after SHELF_FOOD in use", "done after SHELF_FOOD out of use"], _told);

        shelf.TimedJobs.CreateJob(this).Start();
        _told.Clear();
        _city.Zones.Remove("SHELF_FOOD");
        _city.Play(seconds + 1);
        Assert.Empty(_told);
    }
}
