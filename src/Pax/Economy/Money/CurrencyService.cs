using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Economy;

public interface ICurrencyService
{
    /// <summary>What the player can afford may have changed. Told once a frame, however many coins land.</summary>
    event Action? BalancesChanged;

    PaxCurrencyController MoneyController { get; }
    PaxCurrencyController TokensController { get; }

    /// <summary>They belong to the account: only replies of the server change them.</summary>
    int Gems { get; }

    PaxCurrencyController? GetCurrencyController(string currencyType);

    /// <summary>In any currency, gems included.</summary>
    bool CanAffordPrice(string resource, double amount);
}

/// <summary>All that the player pays with.</summary>
public sealed class CurrencyService(
    World world, PaxGameStaticModel data, StatisticsSystem statistics, UserModel player, IZonesSystem zones) : ICurrencyService
{
    public const string MONEY_CURRENCY = "money", GEMS_CURRENCY = "gems", TOKEN_CURRENCY = "token";

    private readonly Dictionary<string, PaxCurrencyController> _controllers = [];
    private bool _willTell;

    [Inject] private readonly PaxBonusesService _bonuses = null!;

    public event Action? BalancesChanged;

    public PaxCurrencyController MoneyController => _controllers[MONEY_CURRENCY];
    public PaxCurrencyController TokensController => _controllers[TOKEN_CURRENCY];
    public int Gems => player.resources.GetValueOrDefault(GEMS_CURRENCY)?.Value ?? 0;

    public void Initialize()
    {
        foreach (var row in data.resources.Values)
        {
            if (row.premium || !row.is_primary) continue;
            _controllers[row.id] = new PaxCurrencyController(
                row.id, row.id == MONEY_CURRENCY ? GetVaultCapacity : static () => 0, Refresh, statistics, world.Log);
            _controllers[row.id].AddAmount(row.initial);
        }
    }

    public PaxCurrencyController? GetCurrencyController(string currencyType) => _controllers.GetValueOrDefault(currencyType);

    public bool CanAffordPrice(string resource, double amount)
    {
        if (resource == GEMS_CURRENCY) return Gems >= amount;
        if (GetCurrencyController(resource) is { } currency) return currency.CanAffordCurrencyPrice(amount);
        world.Log.Error($"could not find any currencyController for resource = {resource}");
        return false;
    }

    public Dictionary<string, CurrencySaveModel> GeneratePersistentData() =>
        _controllers.ToDictionary(pair => pair.Key, pair => pair.Value.GeneratePersistentData());

    public void LoadPersistentData(Dictionary<string, CurrencySaveModel> records)
    {
        foreach (var (type, controller) in _controllers)
            if (records.GetValueOrDefault(type) is { } record) controller.LoadPersistentData(record);
    }

    /// <summary>Tells everybody at the frame's end that balances may have changed, also by the server or by research.</summary>
    public void Refresh()
    {
        if (_willTell) return;
        _willTell = true;
        world.Loop.Post(static service => ((CurrencyService)service!).TellChange(), this);
    }

    /// <summary>Worked out anew each time, since furniture makes the vault larger. Whole coins: so a full one reads as full.</summary>
    private double GetVaultCapacity()
    {
        var extra = zones.Find(PaxZonesConstants.VAULT_ID) is IPaxImprovementZone vault
            ? vault.StatsController.Total(eBonusType.UPGRADE_CAPACITY) : 0;
        return Math.Round(((data.GetCity("OFFICE_01")?.initialMoney ?? 0) + extra) * _bonuses.GetTotalCapacityMultiplier());
    }

    private void TellChange()
    {
        _willTell = false;
        world.Log.Tell(BalancesChanged, static listener => listener(), "A change of balance");
    }
}
