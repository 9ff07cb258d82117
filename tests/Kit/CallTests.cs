using Torvane.Core;
using Torvane.Online;
using Torvane.Online.Items;
using Pax.Tests.Online;
using OnlineGame = Pax.Tests.Online.Game;

namespace Pax.Tests.Kit;

public sealed class CallTests
{
    private static OnlineGame Play(ScriptedServer server) => new(_ => server);

    [Fact]
    public void A_draw_tells_the_bus_of_its_prizes_before_the_caller_hears()
    {
        using var game = Play(new ScriptedServer("""{"result":1,"prizes":[{"type":"RESOURCES","value":5}]}"""));
        var told = new List<string>();
        game.Bus.Subscribe<EventGachaCallSuccessful>(success => told.Add($"{success.prizes[0].Type} {success.prizes[0].value}"));
        game.Bus.Subscribe<OnCallBaseOk>(ok => told.Add(ok.CallObject.command));
        Assert.True(game.Send(game.Create<CallSpinLaunch>()));
        Assert.Equal(["RESOURCES 5", "/Spin/Launch"], told);
    }

    [Fact]
    public void A_reply_may_end_all_offers_with_rising_prices()
    {
        var reply = """{"result":1,"dynamicData":{"incrementalSales":{"a":{"id":"a"},"b":{"id":"b"}}}}""";
        using var game = Play(new ScriptedServer(_ => reply));
        var data = game.Services.Resolve<IGameDynamicModel>();
        var offers = game.Services.Resolve<IncrementalSalesWarehouse>();
        offers.Register("a", new IncrementalSale());

        Assert.True(game.Send(game.Create<CallRefreshIncrementalSales>()));
        Assert.Equal((2, 1), (data.GetIncrementalSalesCount(), offers.Count()));
        reply = """{"result":1,"noIncrementalSales":true}""";
        Assert.True(game.Send(game.Create<CallRefreshIncrementalSales>()));
        Assert.Equal((0, 0), (data.GetIncrementalSalesCount(), offers.Count()));
    }

    [Fact]
    public void Calls_about_items_know_the_account_as_model()
    {
        using var game = Play(new ScriptedServer("""{"result":1,"model":{"nick":"Ada"}}"""));
        Assert.True(game.Send(game.Create<CallImproveItem>()));
        Assert.Equal("Ada", game.Player.nick.Value);
    }
}
