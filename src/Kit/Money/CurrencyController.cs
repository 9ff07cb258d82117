using Pax.Engine;
using Torvane.Online;

namespace Torvane.Currency;

/// <summary>Hears how a balance changes.</summary>
public interface ICurrencyEventListener
{
    void OnAmountAdded(double delta, double total, string currencyType, string tag);
    void OnAmountSpent(double delta, double total, string currencyType, string tag);
}

/// <summary>A balance for a game that has no piggy bank: it holds any amount, and analytics hear of all that comes and goes.</summary>
public sealed class CurrencyController(
    string currencyType, StatisticsSystem statistics, IAnalyticsProvider analytics, World world, ICurrencyEventListener? listener = null)
{
    private readonly string _counted = currencyType.ToUpperInvariant();
    private CurrencySaveModel _model = new() { currencyType = currencyType };
    private bool _sendsAnalytics = true;

    public string CurrencyType => currencyType;
    public double GetAmount() => _model.amount;
    public double GetAccumulatedAmount() => _model.accumulatedAmount;
    public double GetLifeTimeAmount() => _model.lifetimeAmount;
    public bool CanAffordCurrencyPrice(double amount) => amount <= _model.amount;

    /// <summary>What the player has earned, and can't spend yet.</summary>
    public double GetAmountPending() => _model.amountPending;
    public void SetAmountPending(double amount) => _model.amountPending = amount;

    public void SetSendAnalytics(bool hasToSend) => _sendsAnalytics = hasToSend;

    public void AddAmount(double amount, string itemType = "", string itemId = "", string tag = "")
    {
        if (!double.IsFinite(amount))
        {
            world.Log.Error($"{currencyType} can't grow by {amount}");
            return;
        }
        _model.amount += amount;
        _model.accumulatedAmount += amount;
        _model.lifetimeAmount += amount;
        listener?.OnAmountAdded(amount, _model.amount, currencyType, tag);
        statistics.AddDouble($"ACUMULATED_{_counted}", amount);
        statistics.SetDouble($"MAX_REACH_{_counted}", Math.Max(statistics.GetDouble($"MAX_REACH_{_counted}"), _model.amount));
        Report(ResourceEvent.EType.Addition, amount, itemType, itemId);
    }

    /// <summary>Refuses what the balance can't pay.</summary>
    public bool SpendAmount(double amount, string itemType = "", string itemId = "", string tag = "")
    {
        if (!(amount >= 0 && amount <= _model.amount)) return false;
        _model.amount -= amount;
        listener?.OnAmountSpent(amount, _model.amount, currencyType, tag);
        Report(ResourceEvent.EType.Substraction, amount, itemType, itemId);
        return true;
    }

    /// <summary>It counts as earned.</summary>
    public void SetAmount(double amount, string tag = "")
    {
        _model.amount = 0;
        AddAmount(amount, "SET", "SET", tag);
    }

    /// <summary>Only what was ever earned is remembered.</summary>
    public void ResetCurrency() => _model = new() { currencyType = currencyType, lifetimeAmount = _model.lifetimeAmount };

    public CurrencySaveModel GeneratePersistentData() => _model with { };
    public void LoadPersistentData(CurrencySaveModel record) => _model = record with { };

    private void Report(ResourceEvent.EType operation, double amount, string itemType, string itemId)
    {
        statistics.SetDouble($"CURRENT_{_counted}", _model.amount);
        if (_sendsAnalytics)
            analytics.SendEvent(new ResourceEvent(operation, itemType, itemId, (float)Math.Round(amount), currencyType));
    }
}
