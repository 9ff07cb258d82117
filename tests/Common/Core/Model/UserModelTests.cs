using torvane.json;
using Torvane.Core;

namespace Pax.Tests.Core.Model;

public class UserModelTests
{
    private readonly JsonSystem _json = new();
    private readonly PaxUserModel _user = new();

    private void Reply(string player) => _json.PopulateObject(player, _user);

    [Fact]
    public void A_server_reply_updates_the_players_resources_that_it_contains_and_calls_their_subscribers()
    {
        Reply("""{"id_user":"index0001","nick":"Ada","resources":{"gems":50,"builder":1}}""");
        var controller = new UserController(_user);
        var gems = new List<int>();
        Assert.Null(controller.SubscribeLocal("teachertoken", gems.Add));
        var subscription = controller.SubscribeLocal("gems", gems.Add)!;

        Reply("""{"resources":{"gems":80,"teachertoken":3},"device":null,"social_network_data":null}""");
        Assert.False(_user.IsUserModelLinked);
        Assert.Equal(20, controller.SpendResource("gems", 60));
        Assert.Equal(-10, controller.SpendResource("gems", 30));
        controller.UnSubscribeLocal(subscription);
        Reply("""{"resources":{"gems":1}}""");

        Assert.Equal([50, 80, 20, -10], gems);
        Assert.Equal([1, 1, 3], new[] { "gems", "builder", "teachertoken" }.Select(controller.GetResourceAmount));
        Assert.Equal(0, controller.AddResourceAmount("unknown", 5));
        Assert.Equal(("index0001", "Ada"), (controller.GetIdUser(), controller.GetNick()));
    }

    private sealed class Answer(UserModel player) { public UserModel player { get; } = player; }

    [Fact]
    public void A_null_from_the_server_clears_the_players_clan_and_rank_but_not_his_id_or_name_or_resources()
    {
        Reply("""
            {"id_user":"index0001","nick":"Ada","clanId":"c","clanVisuals":{"flag":"paw"},"arena_rank":"gold","first_session":5,
             "campaign":"spring","resources":{"gems":50}}
            """);
        _json.PopulateObject("""
            {"player":{"id_user":null,"nick":null,"clanId":null,"clanVisuals":null,"arena_rank":null,"first_session":null,
             "campaign":null,"resources":{"gems":null},"elo":null,"isfirstSessionOfDay":null,"unknown":null}}
            """, new Answer(_user));
        Assert.Equal((null, null, null), (_user.clanId, _user.clanVisuals, _user.arena_rank));
        Assert.Equal(("index0001", "Ada", 5, "spring", 50),
            (_user.id_user, _user.nick.Value, _user.first_session, _user.Campaign, _user.resources["gems"].Value));
    }

    [Fact]
    public void Account_values_that_the_server_sends_as_text_are_parsed_and_missing_ones_change_nothing()
    {
        Reply("""
            {"free_spins":"{\"LOW\":100,\"MID\":5}","teacher_ids":"a,b","seasonPremiumPurchased":1,
             "seasonFreePrizeIndex":"[1,3]","seasonPremiumPrizeIndex":"[2]","currentSeasonId":"S1","campaign":"spring"}
            """);
        Reply("""
            {"free_spins":"{\"LOW\":200}","teacher_ids":null,"seasonPremiumPurchased":null,"seasonPremiumPrizeIndex":"",
             "currentSeasonId":null,"campaign":null,"test_ab_current":"T"}
            """);
        Reply("""{"free_spins":""}""");

        Assert.Equal(new Dictionary<string, int> { ["LOW"] = 200, ["MID"] = 5 }, _user.freeSpins);
        Assert.Equal(["a", "b"], _user.LawyerExchangeIds);
        Assert.True(_user.seasonPremiumPassPurchased);
        Assert.Equal([1, 3], _user.seasonClaimedFreePrizes);
        Assert.Empty(_user.seasonClaimedPremiumPrizes);
        Assert.Equal(("S1", "spring", "default"), (_user.currentSeasonId, _user.Campaign, _user.player_tag_1));

        Reply("""{"test_ab_current_variant":"B","teacher_ids":""}""");
        Assert.Equal("T/B", _user.player_tag_1);
        Assert.Equal([""], _user.LawyerExchangeIds);
    }
}
