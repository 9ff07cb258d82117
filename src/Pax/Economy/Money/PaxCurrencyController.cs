using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Coins or rosettes: a balance that the game itself keeps.</summary>
public sealed class PaxCurrencyController(
    string currencyType, Func<double> getCapacity, Action onChange, StatisticsSystem statistics, Log log)
{
    private readonly string _sumCounter = $"ACUMULATED_{currencyType.ToUpperInvariant()}";
    private readonly string _balanceCounter = $"CURRENT_{currencyType.ToUpperInvariant()}";
    private readonly string _recordCounter = $"MAX_REACH_{currencyType.ToUpperInvariant()}";
    private CurrencySaveModel _model = new() { currencyType = currencyType };

    public string CurrencyType => currencyType;

    /// <summary>How much it can hold; 0 for any amount.</summary>
    public double Capacity => getCapacity();

    public double GetAmount() => _model.amount;
    public double GetAccumulatedAmount() => _model.accumulatedAmount;
    public double GetLifeTimeAmount() => _model.lifetimeAmount;
    public bool CanAffordCurrencyPrice(double amount) => amount <= _model.amount;

    public bool IsFull => Capacity is > 0 and var capacity && _model.amount >= capacity;

    /// <summary>How much of an amount would be kept.</summary>
    /// <param name="freed">Room that is made before it comes.</param>
    public double FindRoomFor(double amount, double freed = 0) => Cut(amount, Math.Max(0, _model.amount - freed));

    /// <summary>What doesn't fit is lost. A balance that lies above the limit already stays, and grows uncut.</summary>
    public void AddAmount(double amount)
    {
        if (!double.IsFinite(amount))
        {
            log.Error($"{currencyType} can't grow by {amount}");
            return;
        }
        AddTo(_model, statistics.Doubles, amount);
        onChange();
    }

    /// <summary>Adds to a balance and its counters: those of the game, or those in a save.</summary>
    internal void AddTo(CurrencySaveModel model, Dictionary<string, double> counters, double amount)
    {
        amount = Cut(amount, model.amount);
        model.amount += amount;
        model.accumulatedAmount += amount;
        model.lifetimeAmount += amount;
        counters[_sumCounter] = counters.GetValueOrDefault(_sumCounter) + amount;
        counters[_balanceCounter] = model.amount;
        counters[_recordCounter] = Math.Max(counters.GetValueOrDefault(_recordCounter), model.amount);
    }

    /// <summary>Cuts off what doesn't fit. A balance less than a coin above the limit counts as full: limits once had fractions.</summary>
    private double Cut(double amount, double balance) =>
        Capacity is > 0 and var capacity && balance < capacity + 1 ? Math.Min(amount, Math.Max(0, capacity - balance)) : amount;

    /// <summary>Refuses what the balance can't pay.</summary>
    public bool SpendAmount(double amount)
    {
        if (!(amount >= 0 && amount <= _model.amount)) return false;
        _model.amount -= amount;
        statistics.SetDouble(_balanceCounter, _model.amount);
        onChange();
        return true;
    }

    public CurrencySaveModel GeneratePersistentData() => _model with { };

    public void LoadPersistentData(CurrencySaveModel record)
    {
        _model = record with { };
        onChange();
    }
}

/// <summary>A balance, as it is saved.</summary>
public sealed record CurrencySaveModel
{
    public string currencyType = "";
    public double amount;
    public double amountPending;
    public double accumulatedAmount;
    public double lifetimeAmount;
}
