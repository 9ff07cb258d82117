using Torvane.Currency;
using Torvane.Online;

namespace Pax.Tests.Kit;

public sealed class CurrencyTests : SceneTest, IAnalyticsProvider, ICurrencyEventListener
{
    private readonly StatisticsSystem _statistics = new();
    private readonly List<string> _told = [];
    private readonly CurrencyController _shells;

    public CurrencyTests() => _shells = new CurrencyController("shell", _statistics, this, World, this);

    void IAnalyticsProvider.Initialize() { }
    void IAnalyticsProvider.SetUserId(string id) { }
    void IAnalyticsProvider.SetCurrencyCode(string code) { }
    void IAnalyticsProvider.Resume() { }

    bool IAnalyticsProvider.SendEvent(IEvent data)
    {
        if (data is ResourceEvent sent) _told.Add($"{sent.OperationType} {sent.ResourceAmount} {sent.ItemType}");
        return true;
    }

    void ICurrencyEventListener.OnAmountAdded(double delta, double total, string currencyType, string tag) => _told.Add($"+{delta} = {total}");
    void ICurrencyEventListener.OnAmountSpent(double delta, double total, string currencyType, string tag) => _told.Add($"-{delta} = {total}");

    [Fact]
    public void A_currency_reports_income_and_spending_and_keeps_only_its_lifetime_total_after_a_reset()
    {
        _shells.AddAmount(30, "Visit");
        Assert.False(_shells.SpendAmount(30.01));
        Assert.False(_shells.SpendAmount(-1));
        Assert.True(_shells.SpendAmount(30, "Hut"));
        Assert.Equal(["+30 = 30", "Addition 30 Visit", "-30 = 0", "Substraction 30 Hut"], _told);
        _shells.AddAmount(5);
        _shells.SetAmount(12);
        Assert.Equal((12, 47, 47), (_shells.GetAmount(), _shells.GetAccumulatedAmount(), _shells.GetLifeTimeAmount()));
        Assert.Equal((47, 12, 30), (_statistics.GetDouble("ACUMULATED_SHELL"), _statistics.GetDouble("CURRENT_SHELL"),
            _statistics.GetDouble("MAX_REACH_SHELL")));

        _told.Clear();
        _shells.SetSendAnalytics(false);
        _shells.SetAmountPending(3);
        _shells.AddAmount(_shells.GetAmountPending());
        Assert.Equal(["+3 = 15"], _told);
        _shells.ResetCurrency();
        Assert.Equal((0, 0, 0, 50),
            (_shells.GetAmount(), _shells.GetAmountPending(), _shells.GetAccumulatedAmount(), _shells.GetLifeTimeAmount()));
    }
}
