using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>
/// A season: it runs for some days from its start at the server, points open its steps, and it is over once no prize waits any
/// more. What was claimed and bought is known by the account.
/// </summary>
public sealed class SeasonController(SeasonModel model)
{
    private bool _isStarting;

    [Inject] private readonly ServerTimeController _serverTime = null!;
    [Inject] private readonly PaxUserModel _account = null!;
    [Inject] private readonly CallFactory _calls = null!;
    [Inject] private readonly SeasonsSystem _seasons = null!;
    [Inject] private readonly ISeasonSystemEventsListener _listener = null!;
    [Inject] private readonly PaxSeasonStartConditionsService _startConditions = null!;
    [Inject] private readonly PaxSeasonPointsMultiplierService _multiplier = null!;
    [Inject] private readonly PaxSeasonCaseService _cases = null!;
    [Inject] private readonly PaxSeasonPrizeClaimService _claims = null!;
    [Inject] private readonly PaxSeasonPremiumPurchaseService _pass = null!;

    public SeasonModel Model => model;
    public string Id => model.StaticModel.id;

    /// <summary>Also if that seems to lie ahead: the clock is behind, or ran ahead as it began.</summary>
    public bool HasStarted => model.StartTimestamp > 0;

    /// <summary>Its last second still counts.</summary>
    public bool SeasonTimeEnded => HasStarted && model.EndTimestamp < Now;
    public bool IsActive => HasStarted && !SeasonTimeEnded && !IsFinished && !model.Completed;
    public bool HasFinished => SeasonTimeEnded || IsFinished;
    private bool IsFinished { get; set; }

    /// <summary>What the account says is about this season, and not about one before.</summary>
    public bool IsKnownToAccount => _account.currentSeasonId == Id;
    public bool PremiumPassPurchased => IsKnownToAccount && _account.seasonPremiumPassPurchased;

    /// <summary>Nothing is left to be reached.</summary>
    public bool HasUnlockedLastClue => LastFreePrize is { } last && last.goal <= model.SeasonPoints;
    public bool CompletedSuccessfully => LastFreePrize is { } last && IsPrizeClaimed(last);
    public bool HasAllPrizesCollected => model.Prizes.All(prize => !IsForPlayer(prize) || IsPrizeClaimed(prize));
    public bool HasPendingPrizesToCollect =>
        model.Prizes.Any(prize => IsForPlayer(prize) && prize.goal <= model.SeasonPoints && !IsPrizeClaimed(prize));

    public bool IsPrizeClaimed(SeasonPrizeModel prize) => IsKnownToAccount
        && (prize.isPremium ? _account.seasonClaimedPremiumPrizes : _account.seasonClaimedFreePrizes).Contains(prize.listIndex);

    public void Tick()
    {
        if (model.Completed || !SeasonTimeEnded) return;
        model.Completed = true;
        _listener.OnSeasonTimedOut(this);
        TryFinishSeason();
    }

    /// <summary>A helper may count them more than once.</summary>
    public void AddSeasonPoints(int amount)
    {
        var before = model.SeasonPoints;
        model.SeasonPoints += (int)Math.Round((double)(_multiplier.GetPointsMultiplier() * amount));
        foreach (var prize in model.Prizes)
            if (!prize.isPremium && prize.goal > before && prize.goal <= model.SeasonPoints) _listener.OnSeasonLevelUp(this);
        RefreshPrizeClaim();
    }

    /// <summary>Looks whether it is over by now.</summary>
    public void RefreshPrizeClaim()
    {
        model.Completed |= CompletedSuccessfully;
        if (!TryFinishSeason()) _listener.RefreshSeasonMenu();
    }

    /// <summary>No player's season begins by itself: whoever wants one forces it.</summary>
    public void TryStartSeason(bool force)
    {
        if (HasStarted || _isStarting || !force && !_startConditions.CanStartSeason(this)) return;
        _isStarting = true;
        _calls.Create<CallStartSeason>().Call(_ => Start(), _ => _isStarting = false);
    }

    private void Start()
    {
        _isStarting = false;
        model.SeasonPoints = 0;
        model.StartTimestamp = Now;
        _cases.CreateCase(model.StaticModel.caseId);
        _listener.OnSeasonStarted(this);
    }

    public void TryClaimPrize(SeasonPrizeModel prize)
    {
        if (!model.Prizes.Contains(prize)) return; // a menu may still show the season before
        _claims.TryClaimPrize(this, prize, isClaimed =>
        {
            if (isClaimed) _listener.OnPrizeClaimed(this, prize);
            _listener.RefreshSeasonMenu();
        });
    }

    public bool TryFinishSeason()
    {
        if (IsFinished || !model.Completed || !AreEndConditionsMet) return false;
        IsFinished = true;
        _seasons.FinishCurrentSeason();
        return true;
    }

    internal void LoadPersistentData(SeasonPersistentModel record)
    {
        model.StartTimestamp = record.startTimestamp;
        model.SeasonPoints = (int)record.seasonPoints;
        model.Completed = record.completed;
    }

    internal SeasonPersistentModel GeneratePersistentData() => new()
    {
        id = Id, startTimestamp = model.StartTimestamp, seasonPoints = model.SeasonPoints, completed = model.Completed,
    };

    private int Now => _serverTime.GetServerTimestamp();
    private SeasonPrizeModel? LastFreePrize => model.Prizes.LastOrDefault(prize => !prize.isPremium);
    private bool IsForPlayer(SeasonPrizeModel prize) => !prize.isPremium || PremiumPassPurchased;

    /// <summary>A pass that is paid and still on its way brings further prizes.</summary>
    private bool AreEndConditionsMet => _claims.IsEnabled
        && (SeasonTimeEnded ? !HasPendingPrizesToCollect : HasAllPrizesCollected) && !_pass.IsOnItsWay(this);
}
