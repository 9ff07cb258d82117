using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>What the player sees while the account answers for a season.</summary>
public interface ISeasonScreens
{
    /// <summary>Asks, and keeps the player waiting until the answer is there.</summary>
    Task<bool> WaitFor(Func<Task<bool>> ask);

    /// <summary>Closes the season's menu: what comes now is told in the city.</summary>
    void LeaveCase();
}

/// <summary>
/// Claims prizes at the server and hands them over. The account remembers what was claimed, so a prize comes also if the game
/// ends in between, and only once.
/// </summary>
public sealed class PaxSeasonPrizeClaimService(
    World world, SceneObject scene, PaxGameStaticModel data, PaxUserModel account, CallFactory calls, HandoverService handover,
    IResourcesEffectsService effects, SessionGuard session)
{
    internal const string Source = "seasons";

    private bool _isClaiming;

    [Inject] private readonly ISeasonsSystem _seasons = null!;
    [Inject] private readonly ISeasonScreens _screens = null!;

    /// <summary>Until then no season ends: what the account has granted and the game doesn't know yet may belong to it.</summary>
    public bool IsEnabled { get; private set; }

    public void EnablePrizeClaim()
    {
        IsEnabled = true;
        CheckPrizeClaim();
    }

    /// <summary>Looks whether the season is over by now. While a prize is on its way, its arrival does so.</summary>
    public void CheckPrizeClaim()
    {
        if (!_isClaiming) _seasons.CurrentSeason?.RefreshPrizeClaim();
    }

    /// <summary>The player waits meanwhile. Of two presses only the first counts.</summary>
    public void TryClaimPrize(SeasonController season, SeasonPrizeModel prize, Action<bool> onEnd)
    {
        if (_isClaiming) return;
        _isClaiming = true;
        world.Loop.Start(async () =>
        {
            var isClaimed = false;
            try
            {
                isClaimed = await _screens.WaitFor(async () =>
                {
                    if (!await Claim(prize)) return false;
                    _ = handover.HandOver(GrantOf(season.Id, prize));
                    return true;
                });
            }
            finally { _isClaiming = false; }
            if (isClaimed) Show(prize);
            onEnd(isClaimed);
        });
    }

    /// <summary>What the account says was claimed in its season.</summary>
    internal IEnumerable<Grant> FindAll() =>
        account.currentSeasonId is not { } id || data.GetSeason(id) is not { } row ? []
        : from prize in new SeasonModel(row).Prizes
          where (prize.isPremium ? account.seasonClaimedPremiumPrizes : account.seasonClaimedFreePrizes).Contains(prize.listIndex)
          select GrantOf(id, prize);

    private static Grant GrantOf(string season, SeasonPrizeModel prize) => new(Source, $"{season}/{prize.listIndex}", prize.Type switch
    {
        ePrizeType.MONEY => [new Goods(CurrencyService.MONEY_CURRENCY, prize.amount)],
        ePrizeType.GEMS => [new Goods(CurrencyService.GEMS_CURRENCY, prize.amount)],
        ePrizeType.TEACHERTOKEN => [new Goods(CurrencyService.TOKEN_CURRENCY, prize.amount)],
        ePrizeType.SKILL_CHARGE or ePrizeType.SKILL_LEVEL => [new Goods(Goods.Skill, prize.amount, prize.prizeId)],
        _ => [],
    });

    private Task<bool> Claim(SeasonPrizeModel prize)
    {
        CallSeasonClaimPrizeBase call = prize.isPremium
            ? calls.Create<CallSeasonClaimPremiumPrize>() : calls.Create<CallSeasonClaimFreePrize>();
        call.PrizeIndex = prize.listIndex;
        return session.Answer(call, scene.Lifetime);
    }

    /// <summary>Gems are in the account already. The last word of the case is told where it was won: in the city.</summary>
    private void Show(SeasonPrizeModel prize)
    {
        if (prize.Type == ePrizeType.GEMS) effects.AddCurrencyAnimatedFromUiPoint(eResourceType.GEMS, prize.amount, default);
        else if (prize.Type == ePrizeType.CLUE) _screens.LeaveCase();
    }
}
