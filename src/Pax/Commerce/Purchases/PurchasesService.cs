using System.Globalization;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

public sealed class CallUsePremiumName() : CallBase("/User/UsePremiumName")
{
    public string Currency { set => AddParameter("currency", value); }
    public int Amount { set => AddParameter("amount", value.ToString(CultureInfo.InvariantCulture)); }
}

/// <summary>A product of the store that somebody wants, and where he was asked.</summary>
public sealed record InAppData(string id, string context);

/// <summary>An offer for something that the player has.</summary>
public sealed record InGameData(string id, string context);

/// <summary>
/// The one way to pay, but for coins. What the account holds changes at the server, so that one has to agree: the player waits until
/// it has, and what came is saved at once.
/// </summary>
public sealed partial class PurchasesService(World world, SceneObject scene)
{
    [Inject] private readonly CallFactory _callFactory = null!;
    [Inject] private readonly CurrencyService _currencyService = null!;
    [Inject] private readonly IAnalyticsProvider _analytics = null!;
    [Inject] private readonly GameSystem _gameSystem = null!;
    [Inject] private readonly LoadingPopupController _loadingPopup = null!;
    [Inject] private readonly NotEnoughGemsPopupController _notEnoughGemsPopup = null!;
    [Inject] private readonly RestartManager _restartManager = null!;
    [Inject] private readonly SessionGuard _session = null!;

    /// <summary>
    /// One of the three is called once. What was bought is saved at once, for the gems are gone. While one purchase waits for the
    /// server, another one fails.
    /// </summary>
    public void SpendPremiumCurrency(
        string currency, int amount, string itemType, string itemId, Action? onSuccess = null, Action? onFail = null,
        Action? onNoCurrency = null)
    {
        if (currency != CurrencyService.GEMS_CURRENCY)
        {
            world.Log.Error($"Could not find any controller for currency {currency}");
            onFail?.Invoke();
        }
        else if (!_currencyService.CanAffordPrice(currency, amount))
        {
            _notEnoughGemsPopup.ShowMenu();
            onNoCurrency?.Invoke();
            _gameSystem.SaveGame(forceSave: true);
        }
        else if (IsPaying) onFail?.Invoke();
        else world.Loop.Start(() => Spend(amount, itemType, itemId, onSuccess, onFail));
    }

    /// <summary>Whatever happens meanwhile, the game lasts until it has got what is paid for.</summary>
    private async AsyncTask Spend(int amount, string itemType, string itemId, Action? onSuccess, Action? onFail)
    {
        _restartManager.isPaying = true;
        bool isPaid;
        try { isPaid = await Pay(amount); }
        finally { _restartManager.isPaying = false; }
        if (isPaid) _analytics.SendEvent(new ResourceEvent(
            ResourceEvent.EType.Substraction, itemType, itemId, amount, CurrencyService.GEMS_CURRENCY));
        try { (isPaid ? onSuccess : onFail)?.Invoke(); }
        finally { if (isPaid) _ = _gameSystem.SaveGame(forceSave: true); }
    }

    /// <summary>A player who went on at another device gets no answer here any more.</summary>
    private async Task<bool> Pay(int amount)
    {
        bool? isPaid = null;
        await _loadingPopup.ShowMenu().Ended;
        var call = _callFactory.Create<CallUsePremiumName>();
        (call.Currency, call.Amount) = (CurrencyService.GEMS_CURRENCY, amount);
        call.Call(_ => isPaid = true, _ => isPaid = false);
        await world.Loop.Until(() => isPaid is not null || _session.IsElsewhere, scene.Lifetime);
        await _loadingPopup.Close().Ended;
        return isPaid == true;
    }
}
