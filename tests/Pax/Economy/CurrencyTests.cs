using Pax.Tests.Game;

namespace Pax.Tests.Economy;

public sealed class CurrencyTests : IDisposable
{
    private readonly TestEconomy _economy = new();

    public void Dispose() => _economy.Dispose();

    private PaxCurrencyController Money => _economy.Money;

    [Fact]
    public void The_vault_fills_to_its_limit_which_furniture_helpers_and_research_raise()
    {
        Assert.Equal((300, 0), (Money.GetAmount(), _economy.Purse.TokensController.GetAmount()));
        Money.AddAmount(5000);
        Assert.Equal((2500, 2500), (Money.GetAmount(), Money.GetAccumulatedAmount()));

        _economy.City.RoomOf("MONEY_VAULT").StatsController.GetStat(eBonusType.UPGRADE_CAPACITY).Set(this, 1500);
        _economy.Helpers["Capacity"] = 0.5f;
        Assert.Equal(6000, Money.Capacity);
        Money.AddAmount(5000);
        Assert.Equal(6000, Money.GetAmount());

        // Saved when the limit was no whole number: full, not above it.
        Money.LoadPersistentData(Money.GeneratePersistentData() with { amount = 6000.4 });
        Money.AddAmount(5000);
        Assert.Equal(6000.4, Money.GetAmount());
        Money.SpendAmount(0.4);
        _economy.Helpers["Capacity"] = 0.1234f;
        Assert.Equal(4494, Money.Capacity);

        _economy.Helpers.Clear();
        Money.AddAmount(10);
        Assert.Equal(6010, Money.GetAmount());
    }

    [Theory]
    [InlineData(300, true, 0)]
    [InlineData(300.01, false, 300)]
    [InlineData(-1, false, 300)]
    [InlineData(double.NaN, false, 300)]
    public void Only_what_can_be_afforded_is_paid(double price, bool isPaid, double left)
    {
        Assert.Equal(isPaid, Money.SpendAmount(price));
        Assert.Equal(left, Money.GetAmount());
    }

    [Fact]
    public void An_amount_that_is_no_number_is_refused_one_below_zero_is_not_and_nobody_can_pay_in_shells()
    {
        Money.AddAmount(double.NaN);
        Money.AddAmount(double.PositiveInfinity);
        Money.AddAmount(-50);
        Assert.Equal(250, Money.GetAmount());
        Assert.False(_economy.Purse.CanAffordPrice("shells", 0));
        Assert.Equal(
            ["money can't grow by NaN", "money can't grow by Infinity", "could not find any currencyController for resource = shells"],
            _economy.City.Errors);
    }

    [Fact]
    public void A_change_is_told_once_a_frame_and_counted()
    {
        var told = 0;
        _economy.City.World.Step(0.02f);
        _economy.Purse.BalancesChanged += () => told++;
        for (var coin = 0; coin < 10; coin++) Money.AddAmount(5);
        Money.SpendAmount(100);
        _economy.City.World.Step(0.02f);
        _economy.City.World.Step(0.02f);
        Assert.Equal(1, told);
        Assert.Equal((350, 250, 350), (Count("ACUMULATED_"), Count("CURRENT_"), Count("MAX_REACH_")));

        double Count(string what) => _economy.Counters.GetDouble($"{what}MONEY");
    }

    [Fact]
    public void Balances_and_counters_come_back_as_they_were_saved()
    {
        Money.AddAmount(1200);
        Money.SpendAmount(400);
        _economy.Counters.AddInt("LAWYERS", 2);
        var records = _economy.Purse.GeneratePersistentData();
        var counters = _economy.Counters.GeneratePersistentData();
        Money.AddAmount(7);
        _economy.Counters.AddInt("LAWYERS", 1);

        using var later = new TestEconomy();
        later.Counters.AddInt("STALE", 1);
        later.Counters.LoadPersistentData(counters);
        later.Purse.LoadPersistentData(records);
        Assert.Equal((1100, 1500), (later.Money.GetAmount(), later.Money.GetLifeTimeAmount()));
        Assert.Equal((2, 0, 1500), (
            later.Counters.GetInt("LAWYERS"), later.Counters.GetInt("STALE"), later.Counters.GetDouble("ACUMULATED_MONEY")));
    }

    [Fact]
    public void A_restart_changes_nothing_of_coins_counters_stars_and_boost()
    {
        using var folder = new TestFolder();
        var practice = new Practice(folder.FullName);
        Assert.Equal(0, practice.Get<StatisticsSystem>().GetDouble("ACUMULATED_MONEY"));
        practice.Money.AddAmount(900);
        practice.Stars = 6;
        practice.Get<VideoProfitsService>().OnProfitVideoWatched();
        using var next = practice.Restart(folder.FullName);
        Assert.Equal(1200, next.Money.GetAmount());
        Assert.Equal(900, next.Get<StatisticsSystem>().GetDouble("ACUMULATED_MONEY"));
        Assert.Equal(2, next.Get<ReputationSystem>().GetReputationLevel().visualLevel);
        Assert.InRange(next.Get<VideoProfitsService>().RemainingTime, 500, 600);
        Assert.False(next.Game.Sees("ReputationLevelUpPopup"));
    }
}
