using Pax.Engine;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>
/// Base class of the calls about the current season. Each answer contains what the server knows of it: the claimed prizes, and whether the
/// player has the pass.
/// </summary>
public abstract class CallSeason(string command) : CallBase(command, ECallSession.None)
{
    public const int SEASON_NO_PREMIUM = 28304;

    [Inject] private readonly ISeasonsSystem _seasons = null!;

    public override void Call(Action<CallBase>? onOk = null, Action<CallBase>? onFail = null)
    {
        AddParameter("session", ServerSettings.session);
        AddParameter("season", _seasons.CurrentSeason?.Id);
        base.Call(onOk, onFail);
    }
}

public sealed class CallStartSeason() : CallSeason("Season/InitSeason");
public sealed class CallSeasonPurchasePremiumPass() : CallSeason("Season/PurchasePremium");

public abstract class CallSeasonClaimPrizeBase(string command) : CallSeason(command)
{
    public const int SEASON_PRIZE_ALREADY_CLAIM = 28301, SEASON_PRIZE_NOT_FOUND = 28302, SEASON_INVALID_PRIZE = 28303,
        SEASON_ERROR_UNKNOWN = 28399;

    public int PrizeIndex { set => AddParameter("prizeIndex", value); }
}

public sealed class CallSeasonClaimFreePrize() : CallSeasonClaimPrizeBase("Season/ClaimFreePrize");
public sealed class CallSeasonClaimPremiumPrize() : CallSeasonClaimPrizeBase("Season/ClaimPremiumPrize");
