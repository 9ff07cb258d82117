using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Kit;
using Torvane.Online;
using OnlineGame = Pax.Tests.Online.Game;

namespace Pax.Tests.Kit;

public sealed class WarehouseTests : IDisposable
{
    private readonly World _world = new();
    private readonly List<string> _log = [];
    private readonly CharacterWarehouse _characters;

    public WarehouseTests()
    {
        _world.Log.Line += (_, text) => _log.Add(text);
        _characters = new CharacterWarehouse(_world);
    }

    public void Dispose() => _world.Dispose();

    private Character Character(string id, string becomes = "") => new(
        new CharacterStaticModel { evolution_target = becomes, hp = [1, 1] }, new CharacterDynamicModel { id = id },
        TemplateModelTests.Levels("", "0"), new Dictionary<string, Inventory>(), _world.Log);

    [Fact]
    public void A_warehouse_keeps_the_first_of_two_elements_with_the_same_id_and_logs_the_second()
    {
        var first = Character("a");
        _characters.Register("a", first);
        _characters.Register("b", Character("b"));
        _characters.Register("a", Character("a"));
        Assert.Same(first, _characters.Find("a"));

        _characters.Unregister("a");
        _characters.Unregister("a"); // Finds no such element any more, which is logged as well.
        _characters.Register("a", first);

        Assert.Equal(["b", "a"], _characters.Select(character => character.Id));
        Assert.Equal("b", Assert.Single(_characters.Find(character => character != first)).Id);
        Assert.Null(_characters.Find((string?)null));
        Assert.Equal(
            ["#Warehouse# Model element with id a is already in warehouse CharacterWarehouse",
             "#Warehouse# Model elemen with id a is not registered in the warehouse CharacterWarehouse"], _log);
    }

    [Fact]
    public void A_character_is_linked_to_the_character_it_evolves_into_once_that_is_registered()
    {
        var kitten = Character("kitten", becomes: "cat");
        var ghost = Character("ghost", becomes: "nobody");
        Assert.True(_characters.ResolvePending());
        _characters.RegisterAndResolve("kitten", kitten);
        _characters.Register("ghost", ghost);
        Assert.Null(kitten.EvolutionTarget);

        _characters.RegisterAndResolve("cat", Character("cat", becomes: "cat"));
        Assert.Equal("cat", kitten.EvolutionTarget?.Id);
        Assert.Same(_characters.Find("cat"), _characters.Find("cat")?.EvolutionTarget);

        Assert.False(_characters.ResolveReferences("unknown"));
        _characters.Unregister("ghost");
        Assert.True(_characters.ResolveReferences("unknown"));
        Assert.True(_characters.ResolveAllReferences());
    }

    [Fact]
    public void A_player_whose_characters_are_registered_one_after_the_other_owns_each_of_them_once()
    {
        var players = new PlayerWarehouse(_world, _characters);
        var player = new Player(new PlayerDynamicModel { ownedCharactersId = ["a", "late"] });
        _characters.Register("a", Character("a"));
        players.Register("p", player);
        Assert.False(players.ResolvePending());

        _characters.Register("late", Character("late"));
        Assert.True(players.ResolveAllReferences());
        Assert.Equal(["a", "late"], player.OwnedCharacters.Select(character => character.Id));
    }

    [Fact]
    public void A_season_receives_each_reward_whose_id_contains_the_seasons_prefix_only_once()
    {
        var rewards = new SeasonRewardsWarehouse(_world);
        foreach (var id in new[] { "SPRING_1", "AUTUMN_1", "SPRING_2" })
        {
            var reward = new SeasonReward();
            reward.AssociateWith(new SeasonRewardStaticModel { id = id, items = ["a", "b"], item_amounts = [3] });
            rewards.Register(id, reward);
        }
        var season = new Season();
        season.AssociateWith(
            new Torvane.Core.SeasonStaticModel { prizes_prefix = "SPRING", start = "weekly", mode = "?", ranking_names = ["gold"] });
        var seasons = new SeasonsWarehouse(_world, rewards);

        seasons.RegisterAndResolve("spring", season);
        seasons.ResolveAllReferences();

        Assert.Equal(["SPRING_1", "SPRING_2"], season.Select(reward => reward.Id));
        var without = new Season();
        seasons.RegisterAndResolve("without", without);
        Assert.Empty(without);
        Assert.Equal((3, 0), (season.First().GetItemAmount(0), season.First().GetItemAmount(1)));
        Assert.Equal((ESeasonPeriod.WEEKLY, ESeasonMode.Synchronous), (season.Period, season.Mode));
        Assert.Equal(("gold", ""), (season.GetRankingName(0), season.GetRankingName(1)));
    }

    [Fact]
    public void The_container_of_services_creates_a_new_season_each_time_but_shares_warehouses_and_the_player()
    {
        using var game = new KitGame();
        var quest = game.Get<Quest.Factory>()(new QuestStaticModel { id = "Q" }, new QuestDynamicModel { id = "q" });
        Assert.Equal(("Q_DEFINITION", "q"), (quest.DefinitionKey, quest.Id));
        Assert.NotSame(game.Get<SeasonFactory>()(), game.Get<SeasonFactory>()());
        game.Get<IWarehouse<Character>>().Register("a", Character("a"));
        Assert.NotNull(game.Get<CharacterWarehouse>().Find("a"));
        Assert.Same(game.Get<Player>(), game.Get<Player>());
    }

    [Fact]
    public void Each_start_fills_the_warehouses_anew_without_records_whose_template_is_missing()
    {
        using var game = new OnlineGame(more: builder =>
        {
            builder.RegisterModule<KitModule>();
            builder.RegisterInstance(new SilentSales()).As<ISalesSystem>();
        });
        var data = game.Services.Resolve<IKitDynamicModel>();
        var rows = game.Services.Resolve<IKitStaticModel>();
        rows.SetBuilding("HUT", new torvane.buildings.BuildingStaticModel { id = "HUT" });
        rows.SetChest("BOX", new ChestStaticModel { id = "BOX" });
        data.SetBuilding("hut", new() { id = "hut", templateId = "HUT" });
        data.SetBuilding("ruin", new() { id = "ruin", templateId = "GONE" });
        data.SetPlayerChest("first", new ChestDynamicModel { id = "first", templateId = "BOX" });
        data.SetIncrementalSale("old", new IncrementalSaleDynamicModel { id = "old" });
        Start();
        data.RemovePlayerChest("first");
        data.RemoveIncrementalSale("old");
        data.SetPlayerChest("1", new ChestDynamicModel { id = "second", templateId = "BOX" });
        data.SetFreeChest("1", new ChestDynamicModel { id = "free", templateId = "BOX" });
        Start();
        Assert.Equal("hut", Assert.Single(game.Services.Resolve<IWarehouse<Building>>()).Id);
        Assert.Equal(["second", "free"], game.Services.Resolve<IWarehouse<ChestModel>>().Select(chest => chest.data!.id));
        Assert.Empty(game.Services.Resolve<IWarehouse<IIncrementalSale>>());
        Assert.All(game.Errors, error => Assert.Contains("GONE", error));

        void Start()
        {
            var boot = game.Boot.AddChild("Warehouses").Add<TaskManager>();
            boot.AddTask<TaskInitWarehouses>();
            boot.StartTasks();
            game.Until(() => boot.bootCompleted);
        }
    }

    private sealed class SilentSales : ISalesSystem
    {
        public void Purchase(string id, Action<CallPurchaseSale>? onSuccess, Action? onFailure) { }
        public void Refresh(Action? onSuccess, Action? onFailure) { }
        public void RefreshWarehouses() { }
    }
}
