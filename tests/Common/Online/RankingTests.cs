using Torvane.Online;

namespace Pax.Tests.Online;

public class RankingTests
{
    [Fact]
    public void A_server_reply_updates_only_the_rankings_that_it_contains()
    {
        var reply = """{"result":1,"rankingData":{"rankings":{"A":{"position":3,"ranking":[{"nick":"Ada"}]},"B":{"position":1}}}}""";
        using var game = new Game(_ => new ScriptedServer(_ => reply));
        var rankings = game.Services.Resolve<RankingController>();
        Assert.True(rankings.IsRankingExpired("A"));

        var answers = 0;
        rankings.RefreshRanking(() => answers++);
        game.Until(() => answers == 1);
        game.World.SleepFor(1000);
        reply = """{"result":1,"rankingData":{"rankings":{"A":{"position":2,"ranking":[{"nick":"Bo"}]}}}}""";
        rankings.RefreshRanking(() => answers++);
        game.Until(() => answers == 2);

        Assert.Equal((2, "Bo"), (rankings.GetRanking("A")!.position, Assert.Single(rankings.GetRanking("A")!.ranking).nick));
        game.World.SleepFor(799);
        Assert.False(rankings.IsRankingExpired("B"));
        game.World.SleepFor(2);
        Assert.Equal((false, true), (rankings.IsRankingExpired("A"), rankings.IsRankingExpired("B")));
        Assert.Null(rankings.GetRanking("C"));
    }
}
