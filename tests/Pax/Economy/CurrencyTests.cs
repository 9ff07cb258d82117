using Pax.Tests.Game;

namespace Pax.Tests.Economy;

public sealed class CurrencyTests : IDisposable
{
    private readonly TestEconomy _economy = new();

    public void Dispose() => _economy.Dispose();

    private PaxCurrencyController Money => _economy.Money;

    [Fact]
    public void The_piggy_bank_fills_up_to_its_capacity_which_furniture_and_helpers_raise()
    {
        Assert.Equal((300, 0), (Money.GetAmount(), _economy.Purse.TokensController.GetAmount()));
        Money.AddAmount(5000);
        Assert.Equal((2500, 2500), (Money.GetAmount(), Money.GetAccumulatedAmount()));

        _economy.City.RoomOf("MONEY_VAULT").StatsController.GetStat(eBonusType.UPGRADE_CAPACITY).Set(this, 1500);
        _economy.Helpers["Capacity"] = 0.5f;
        Assert.Equal(6000, Money.Capacity);
        Money.AddAmount(5000);
        Assert.Equal(6000, Money.GetAmount());

        // A balance from a time when capacities had fractions counts as full, not as above the capacity.
        Money.LoadPersistentData(Money.GeneratePersistentData() with { amount = 6000.4 });
        Money.AddAmount(5000);
        Assert.Equal(6000.4, Money.GetAmount());
        Money.SpendAmount(0.4);
        _economy.Helpers["Capacity"] = 0.1234f;
        Assert.Equal(4494, Money.Capacity);

        // Without the helper, the balance lies above the capacity, and grows without limit.
        _economy.Helpers.Clear();
        Money.AddAmount(10);
        Assert.Equal(6010, Money.GetAmount());
    }

    [Theory]
    [InlineData(300, true, 0)]
    [InlineData(300.01, false, 300)]
    [InlineData(-1, false, 300)]
    [InlineData(double.NaN, false, 300)]
    public void Spending_fails_if_the_balance_is_too_low_or_the_price_is_negative_or_not_a_number(double price, bool isPaid, double left)
    {
        Assert.Equal(isPaid, Money.SpendAmount(price));
        Assert.Equal(left, Money.GetAmount());
    }

    [Fact]
    public void Infinite_amounts_and_unknown_currencies_are_logged_as_errors_while_negative_amounts_subtract()
    {
        Money.AddAmount(double.NaN);
        Money.AddAmount(double.PositiveInfinity);
        Money.AddAmount(-50);
        Assert.Equal(250, Money.GetAmount());
        Assert.False(_economy.Purse.CanAffordPrice("shells", 0));
        Assert.Equal(
            ["Can't add NaN to money: the amount must be a finite number", "Can't add Infinity to money: the amount must be a finite number",
                "could not find any currencyController for resource = shells"],
            _economy.City.Errors);
    }

    [Fact]
    public void Changes_of_the_balance_raise_one_event_per_frame_and_update_the_statistics()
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
    public void Balances_and_statistics_are_restored_from_a_save()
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
    public void A_restart_keeps_the_money_and_the_statistics_and_the_reputation_and_the_video_bonus()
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
