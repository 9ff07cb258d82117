using Torvane.Pax.Economy;

namespace Pax.Tests.Economy;

public sealed class VideoProfitsTests
{
    [Fact]
    public void Six_videos_make_an_hour_which_runs_out_also_while_the_player_is_away()
    {
        using var economy = new TestEconomy();
        var boost = economy.Services.Resolve<VideoProfitsService>();
        var told = new List<string>();
        boost.OnBonusTimeAdded += () => told.Add("more");
        boost.OnBonusTimeDepleted += () => told.Add("over");
        for (var video = 0; video < 7; video++) boost.OnProfitVideoWatched();
        Assert.Equal((7, 3600f, 0.5f), (told.Count, boost.RemainingTime, boost.GetProfitsBonus()));

        boost.Tick(3590);
        var saved = boost.GeneratePersistentData();
        told.Clear();
        boost.Tick(15);
        boost.Tick(15);
        Assert.Equal(["over"], told);
        Assert.Equal(0, boost.GetProfitsBonus());

        boost.LoadPersistentData(saved);
        Assert.Equal((10f, 0.5f), (boost.RemainingTime, boost.GetProfitsBonus()));
    }
}
