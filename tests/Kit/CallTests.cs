using Autofac;
using Pax.Tests.Online;
using torvane.json;
using Torvane.Core;
using Torvane.Game.Installers;
using Torvane.Kit;
using Torvane.Online;
using Torvane.Online.Items;
using OnlineGame = Pax.Tests.Online.Game;

namespace Pax.Tests.Kit;

public sealed class CallTests
{
    private static OnlineGame Play(ScriptedServer server) => new(_ => server, more: builder =>
    {
        builder.RegisterModule<DIGameDataInstaller>();
        builder.RegisterModule<DIWarehousesInstaller>();
        builder.RegisterModule<DIPlayerInstaller>();
        builder.RegisterType<Prices>().As<IBuildingSystem>();
    });

    [Fact]
    public void A_prize_draw_sends_the_event_about_its_prizes_before_the_event_about_the_successful_server_call()
    {
        using var game = Play(new ScriptedServer("""{"result":1,"prizes":[{"type":"RESOURCES","value":5}]}"""));
        var told = new List<string>();
        game.Bus.Subscribe<EventGachaCallSuccessful>(success => told.Add($"{success.prizes[0].Type} {success.prizes[0].value}"));
        game.Bus.Subscribe<OnCallBaseOk>(ok => told.Add(ok.CallObject.command));
        Assert.True(game.Send(game.Create<CallSpinLaunch>()));
        Assert.Equal(["RESOURCES 5", "/Spin/Launch"], told);
    }

    [Fact]
    public void A_server_reply_can_end_all_incremental_sales()
    {
        var reply = """{"result":1,"dynamicData":{"incrementalSales":{"a":{"id":"a"},"b":{"id":"b"}}}}""";
        using var game = Play(new ScriptedServer(_ => reply));
        var data = game.Services.Resolve<IKitDynamicModel>();
        var offers = game.Services.Resolve<IncrementalSalesWarehouse>();

        Assert.True(game.Send(game.Create<CallRefreshIncrementalSales>()));
        Assert.Equal((2, 2), (data.GetIncrementalSalesCount(), offers.Count()));
        reply = """{"result":1,"noIncrementalSales":true}""";
        Assert.True(game.Send(game.Create<CallRefreshIncrementalSales>()));
        Assert.Equal((0, 0), (data.GetIncrementalSalesCount(), offers.Count()));
    }

    [Fact]
    public void The_server_call_that_improves_an_item_updates_the_player_from_the_model_field_of_the_reply()
    {
        using var game = Play(new ScriptedServer("""{"result":1,"model":{"nick":"Ada"}}"""));
        Assert.True(game.Send(game.Create<CallImproveItem>()));
        Assert.Equal("Ada", game.Player.nick.Value);
    }

    /// <summary>Ten of any resource cost one gem.</summary>
    private sealed class Prices : IBuildingSystem
    {
        public int CalculateBuildRemainingTime(string buildingId, int level) => 0;
        public int FinishBuild(string buildingId, bool spendResources) => ErrorCodes.BuildingsNone;
        public int GetPremiumForResource(string resource, int amount) => amount / 10;
    }

    [Fact]
    public void A_resource_bought_with_gems_arrives_at_once_and_a_SyncErrorEvent_is_sent_if_the_server_refuses()
    {
        var server = new ScriptedServer("{}");
        using var game = Play(server);
        game.Services.Resolve<IJsonSystem>().PopulateObject("""{"resources":{"gems":5,"wood":0}}""", game.Player);
        var user = game.Services.Resolve<KitUserController>();
        var syncErrors = 0;
        game.Bus.Subscribe<SyncErrorEvent>(_ => syncErrors++);

        Assert.False(user.ConvertResourcesFromPremium("gems", "wood", 50));
        Assert.True(user.ConvertResourcesFromPremium("gems", "wood", 40));
        Assert.Equal((1, 40), (user.GetResourceAmount("gems"), user.GetResourceAmount("wood")));
        game.Until(() => syncErrors == 1);
        Assert.StartsWith("""{"amount":40,"resource":"wood","session":""", Assert.Single(server.Requests).Data);
    }
}
