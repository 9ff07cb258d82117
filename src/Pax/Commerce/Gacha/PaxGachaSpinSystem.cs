using Newtonsoft.Json;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>Draws a lawyer for a price.</summary>
public class CallLaunchLawyerSpin : CallBase
{
    public CallLaunchLawyerSpin() : this("Spin/Launch") { }
    protected CallLaunchLawyerSpin(string command) : base(command) { }

    public string spin { set => AddParameter("spin", value); }
    [JsonProperty] public LawyerGachaPrizeModel[] prizes { get; private set; } = [];
}

/// <summary>The same after a video.</summary>
public sealed class CallLaunchLawyerSpinForFree() : CallLaunchLawyerSpin("Spin/LaunchForFree");

public delegate void OnLawyerSpinSuccess(string spinId, LawyerGachaPrizeModel[] prizes);
public delegate void OnSpinError(int errorCode);

/// <summary>
/// Draws lawyers at the server. Whoever is drawn is hired by the time the caller hears of it, also into a full roster.
/// </summary>
public sealed class PaxGachaSpinSystem(
    World world, PaxGameStaticModel data, PaxGameDynamicModel records, ServerTimeController serverTime, PaxUserModel player,
    CurrencyService currencies, CallFactory calls, LawyersSystem lawyers, AccountPurchases purchases,
    PurchasesService purchasesService)
{
    [NeedsRow("spins")] public const string FreeSpin = "LAWYER_GACHA_SPIN_PREMIUM_LOW", TokenSpin = "LAWYER_TOKEN_GACHA_SPIN_PREMIUM_HIGH";

    public PaxGachaSpinStaticModel? GetSpin(string spinId) => data.GetGachaSpin(spinId) as PaxGachaSpinStaticModel;

    /// <summary>One of the two is called once.</summary>
    public void LaunchLawyerSpin(string spinId, OnLawyerSpinSuccess? onSuccess = null, OnSpinError? onError = null) =>
        Launch<CallLaunchLawyerSpin>(spinId, onSuccess, onError);

    /// <summary>As <see cref="LaunchLawyerSpin"/>; before its time it is refused.</summary>
    public void LaunchLawyerFreeSpin(string spinId, OnLawyerSpinSuccess? onSuccess = null, OnSpinError? onError = null)
    {
        if (RemainingTimeToFreeLaunch(spinId) == 0) Launch<CallLaunchLawyerSpinForFree>(spinId, onSuccess, onError);
        else onError?.Invoke(ErrorCodes.SpinNotFound);
    }

    public bool CanBeLaunchedForFree(string spinId) => GetSpin(spinId) is { freeLaunch: true };

    /// <summary>In seconds. A draw that is never free waits for ever.</summary>
    public int RemainingTimeToFreeLaunch(string spinId) => !CanBeLaunchedForFree(spinId) ? int.MaxValue
        : Math.Max(0, player.freeSpins.GetValueOrDefault(spinId) - serverTime.GetServerTimestamp());

    /// <summary>
    /// Brings a lawyer for whom the answer got lost. The account has noted the draw, but only the table still tells by which
    /// recipe.
    /// </summary>
    internal void Bring(string exchangeId, int paidAt)
    {
        var spin = GetSpin(records.Purchases[exchangeId].spin);
        Bring(spin, [new LawyerGachaPrizeModel { json = spin?.gacha, exchangeId = exchangeId }], paidAt);
    }

    /// <summary>Whoever was drawn arrives. What the account doesn't hold is paid in the same step, once for all of them.</summary>
    private void Bring(PaxGachaSpinStaticModel? spin, LawyerGachaPrizeModel[] prizes, int? paidAt = null)
    {
        if (spin is not null && currencies.GetCurrencyController(spin.resource) is { } currency)
            currency.SpendAmount(Math.Min(spin.amount, currency.GetAmount()));
        if (spin?.id == TokenSpin) purchasesService.OnTokenSpinPurchased(paidAt);
        lawyers.CreateLawyersFromGacha(spin?.rarity ?? eRarity.COMMON, prizes);
    }

    private void Launch<TCall>(string spinId, OnLawyerSpinSuccess? onSuccess, OnSpinError? onError)
        where TCall : CallLaunchLawyerSpin, new()
    {
        if (WhyNot(spinId) is { } reason) onError?.Invoke(reason);
        else world.Loop.Start(async () =>
        {
            var call = calls.Create<TCall>();
            call.spin = spinId;
            if (!await call.Answer())
            {
                onError?.Invoke(ErrorCodes.ResultCallError);
                return;
            }
            try
            {
                if (call.prizes.Length > 0) Bring(GetSpin(spinId), call.prizes);
            }
            finally
            {
                purchases.TakeAsHandedOver(call.prizes.Select(prize => prize.exchangeId));
                onSuccess?.Invoke(spinId, call.prizes);
            }
        });
    }

    /// <summary>Why this draw is refused, null if it isn't. Whether one that can be free has to be paid, the server knows.</summary>
    private int? WhyNot(string spinId)
    {
        var now = DateTime.UnixEpoch.AddSeconds(serverTime.GetServerTimestamp());
        return GetSpin(spinId) switch
        {
            null => ErrorCodes.SpinNotFound,
            { active: false } => ErrorCodes.SpinNotActive,
            var spin when now < spin.start_date || now >= spin.end_date => ErrorCodes.SpinInvalidDate,
            { freeLaunch: false } spin when !currencies.CanAffordPrice(spin.resource, spin.amount) => ErrorCodes.SpinNotEnoughResources,
            _ => null,
        };
    }
}
