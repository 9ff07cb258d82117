using System.Globalization;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

public sealed class CallUsePremiumName() : CallBase("/User/UsePremiumName")
{
    public string Currency { set => AddParameter("currency", value); }
    public int Amount { set => AddParameter("amount", value.ToString(CultureInfo.InvariantCulture)); }

    /// <summary>What the account has to remember until the player has got it.</summary>
    public Goods Goods
    {
        set
        {
            AddParameter("goods", value.ToAccount());
            AddParameter("wait", value.Wait);
        }
    }
}

/// <summary>A product of the store that somebody wants, and where he was asked.</summary>
public sealed record InAppData(string id, string context);

/// <summary>An offer for something that the player has.</summary>
public sealed record InGameData(string id, string context);

/// <summary>What the player sees while he pays.</summary>
public interface IPaymentScreens
{
    /// <summary>The player waits for the answer to <paramref name="ask"/>; it is null if none can come any more.</summary>
    Task<T?> WaitFor<T>(Action<Action<T?>> ask);

    /// <summary>He has too few gems: does he want to see where there are more?</summary>
    void OfferGems();
}

/// <summary>
/// The one way to pay, but for coins. What the account holds changes at the server, so the player waits until that has agreed, and
/// what came is saved at once. While one payment waits, another one fails.
/// </summary>
public sealed partial class PurchasesService(World world)
{
    private bool _isWaiting;

    [Inject] private readonly CallFactory _callFactory = null!;
    [Inject] private readonly CurrencyService _currencyService = null!;
    [Inject] private readonly IAnalyticsProvider _analytics = null!;
    [Inject] private readonly GameSystem _gameSystem = null!;
    [Inject] private readonly IPaymentScreens _screens = null!;
    [Inject] private readonly RestartManager _restartManager = null!;

    public bool IsPaying => _isWaiting || _restartManager.isPaying;

    /// <summary>One of the three is called once. What it brings is there by then, and comes also if the game ends before.</summary>
    public void SpendPremiumCurrency(
        string currency, int amount, string itemType, string itemId, Action? onSuccess = null, Action? onFail = null,
        Action? onNoCurrency = null, Goods? brings = null)
    {
        if (currency != CurrencyService.GEMS_CURRENCY)
        {
            world.Log.Error($"Could not find any controller for currency {currency}");
            onFail?.Invoke();
        }
        else if (!_currencyService.CanAffordPrice(currency, amount))
        {
            _screens.OfferGems();
            onNoCurrency?.Invoke();
            _gameSystem.SaveGame(forceSave: true);
        }
        else PayFromAccount<CallUsePremiumName>(answer =>
        {
            var call = _callFactory.Create<CallUsePremiumName>();
            call.Currency = currency;
            call.Amount = amount;
            if (brings is not null) call.Goods = brings;
            call.Call(_ => answer(call), _ => answer(call));
        }, _ =>
        {
            _accountPurchases.HandOver(brings);
            _analytics.SendEvent(new ResourceEvent(ResourceEvent.EType.Substraction, itemType, itemId, amount, currency));
            onSuccess?.Invoke();
        }, onFail);
    }

    /// <summary>Whatever happens meanwhile, the game lasts until it has got what is paid for.</summary>
    private void PayFromAccount<TCall>(Action<Action<TCall>> ask, Action<TCall> success, Action? fail, Action? cancel = null)
        where TCall : CallBase => Pay(ask, success, fail, cancel, _restartManager.BeginPayment);

    private void Pay<TCall>(
        Action<Action<TCall>> ask, Action<TCall>? success, Action? fail, Action? cancel, Func<IDisposable>? holdGame = null)
        where TCall : CallBase
    {
        if (IsPaying) fail?.Invoke();
        else world.Loop.Start(async () =>
        {
            TCall? answer;
            _isWaiting = true;
            try
            {
                using var payment = holdGame?.Invoke();
                answer = await _screens.WaitFor(ask);
            }
            finally { _isWaiting = false; }
            var result = answer?.result ?? CallInApp.Failed;
            try
            {
                if (result == CallInApp.Ok) success?.Invoke(answer!);
                else (result == CallInApp.Cancelled ? cancel : fail)?.Invoke();
            }
            finally
            {
                _currencyService.Refresh();
                if (result is CallInApp.Ok or CallInApp.Cancelled) _ = _gameSystem.SaveGame(forceSave: true);
            }
        });
    }
}
