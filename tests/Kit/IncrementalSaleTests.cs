using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Online;

namespace Pax.Tests.Kit;

public sealed class IncrementalSaleTests
{
    [Fact]
    public void An_incremental_sale_costs_more_with_each_purchase_until_it_ends()
    {
        using var game = new KitGame();
        var calls = game.Get<CallFactory>();
        var gold = game.Player.resources["gold"];
        var biscuits = game.Data.GetItem("item_biscuit")!;
        var before = gold.Value;
        var had = biscuits.quantity;
        var offer = game.Get<IWarehouse<IIncrementalSale>>().Single();

        // The prices are 10, 30 and 90. After three purchases the sale is over.
        Assert.Equal([1, 1, 1, 1403], Enumerable.Range(0, 4).Select(_ => Buy("sale_biscuits")));
        Assert.Equal((before - 130, had + 6), (gold.Value, biscuits.quantity));
        Assert.Equal(1401, Buy("nothing"));
        game.AssertSameAsServer();
        Assert.Equal(3, offer.TimesPurchased);

        game.World.SleepFor(4386 * 86400.0);
        Assert.Equal(1401, Buy("sale_biscuits"));
        Assert.True(game.Answer<bool>(done => calls.Create<CallRefreshIncrementalSales>().Call(_ => done(true), _ => done(false))));
        Assert.Empty(game.Get<IWarehouse<IIncrementalSale>>());

        int Buy(string id)
        {
            var call = calls.Create<CallPurchaseIncrementalSale>();
            call.incrementalSaleId = id;
            return game.Answer<int>(done => call.Call(_ => done(call.result), _ => done(call.errorCode)));
        }
    }
}
