using Autofac;
using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;

namespace Pax.Tests.Commerce;

public sealed class HandoverTests
{
    private static readonly Grant s_present = new("presents", "1",
        [new("money", 100), new("token", 7), new(Goods.Skill, 2, "ESPRESSO"), new(Goods.Helper, 1, "AUNT_PENNY"), new("gems", 5)]);

    [Fact]
    public void Goods_that_the_server_grants_are_handed_over_once_but_not_if_the_grant_is_older_than_the_practice()
    {
        using var folder = new TestFolder();
        var account = new GrantingAccount { Grants = { new Grant("presents", "from before", [new("money", 1000)]) } };
        using (var first = Start(folder, account))
        {
            account.Grants.Add(s_present);
            first.Save();
        }
        for (var start = 0; start < 2; start++)
        {
            using var next = Start(folder, account);
            Assert.Equal("400 coins, 7 rosettes, 2 coffees, Penny: True, 50 gems", Describe(next));
            next.Save();
        }
        Assert.Empty(account.Problems);
    }

    [Fact]
    public void A_grant_skips_goods_that_throw_but_gives_nothing_if_it_contains_an_unknown_kind_of_goods()
    {
        var account = new GrantingAccount();
        using var game = Start(null, account);
        var handover = game.Get<HandoverService>();
        var grant = new Grant("presents", "mixed", [new("broken"), new("medal", 3, "GOLD"), new("money", 50)]);
        game.Do(() => handover.HandOver(grant));
        game.Do(() => handover.HandOver(grant));
        game.World.Play(5);
        Assert.Equal((350, "3 GOLD"), (game.Money.GetAmount(), string.Join(", ", account.Medals)));
        Assert.Contains("Oops", Assert.Single(account.Problems));

        // Nothing of this grant is given, since a later version of the game may know comets.
        bool? isDone = null;
        game.World.Loop.Start(async () =>
            isDone = await handover.HandOver(new Grant("presents", "strange", [new("money", 50), new("comet")])));
        game.World.Play(5);
        Assert.Equal((350, false, false), (game.Money.GetAmount(), isDone, handover.IsHandedOver("presents", "strange")));
    }

    private static string Describe(RunningPractice game)
    {
        game.World.Play(5);
        return $"{game.Money.GetAmount()} coins, {game.Get<CurrencyService>().TokensController.GetAmount()} rosettes, " +
            $"{game.Get<ISkillsSystem>().Find("ESPRESSO")!.Charges} coffees, " +
            $"Penny: {game.Get<IManagerService>().HasManager("AUNT_PENNY")}, {game.Get<CurrencyService>().Gems} gems";
    }

    private static Practice Start(TestFolder? folder, GrantingAccount account)
    {
        var game = new PlayedGame(folder?.FullName, more: account).UntilPlaying();
        account.Problems = game.Problems;
        return new Practice(game);
    }

    /// <summary>Adds a source of grants that a test can fill, and two kinds of goods: one works, and one throws an exception.</summary>
    private sealed class GrantingAccount : Module
    {
        public List<Grant> Grants { get; } = [];
        public List<string> Medals { get; } = [];
        public List<string> Problems { get; set; } = [];

        protected override void Load(ContainerBuilder builder)
        {
            builder.AddGrants<World>("presents", _ => Grants);
            builder.AddGoods<World>("medal", (_, goods) => Medals.Add($"{goods.Amount} {goods.Id}"));
            builder.AddGoods<World>("broken", (_, _) => throw new InvalidOperationException("Oops"));
        }
    }
}
