using Newtonsoft.Json.Linq;
using Torvane.Core;
using Torvane.Core.Game.Base.Systems;

namespace Pax.Tests.Kit;

public sealed class ChestSystemTests
{
    [Fact]
    public void A_free_chest_and_a_bought_one_with_the_same_id_can_both_be_opened_whatever_their_keys_are()
    {
        using var game = new KitGame(change: tables =>
        {
            tables["start"]!["freeChests"] = Chests("0");
            tables["start"]!["playerChests"] = Chests("3");
        });
        var chests = game.Get<ChestSystem>();
        game.Get<BuildingSystem>().Init();
        game.Get<BuildingSystem>().Update();

        Assert.True(game.Answer<bool>(done => chests.StartOpen("gift", () => done(true), _ => done(false))));
        game.World.Play(121);
        Assert.NotEmpty(game.Answer<GachaPrizesModel[]>(done => chests.FinishOpenFree("gift", done.Invoke, _ => done([]))));
        game.AssertSameAsServer();
        Assert.Equal((0, 1), (game.Data.GetFreeChestsCount(), game.Data.GetPlayerChestsCount()));

        Assert.NotEmpty(game.Answer<GachaPrizesModel[]>(done => chests.OpenInstantly("gift", "3", done.Invoke, _ => done([]))));
        game.AssertSameAsServer();
        Assert.Equal(0, game.Data.GetPlayerChestsCount());
        Assert.Empty(game.Errors);

        static JObject Chests(string key) => new() { [key] = new JObject { ["id"] = "gift", ["templateId"] = "BASKET" } };
    }
}
