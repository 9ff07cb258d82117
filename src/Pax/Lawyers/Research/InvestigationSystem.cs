using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Lawyers;

/// <summary>
/// What detectives find out for the practice. How many work at once is up to the screen; what was started goes on by itself.
/// </summary>
public sealed class InvestigationSystem(
    PaxGameStaticModel data, IZonesSystem zones, IReputationSystem reputation, CurrencyService currencies, BonusesSystem bonuses,
    PaxBonusesService multipliers, ITimeProvider time, UserController user, World world) : IInvestigationKnowledge
{
    public const string INVESTIGATORS = "investigators";
    public const int MAX_INVESTIGATORS = 4;

    private readonly OrderedDictionary<string, InvestigationController> _investigations = [];
    private readonly HashSet<string> _missing = [];
    private IDisposable? _subscription;

    [Inject] private readonly InvestigationEventsListener _listener = null!;

    /// <summary>A level more is known of it.</summary>
    public event Action<string>? InvestigationFinished;

    /// <summary>In the order of the table.</summary>
    public IReadOnlyList<InvestigationController> Investigations => _investigations.Values;

    /// <summary>The account holds them: only the server gives more. A pack may bring one for whom there is no desk.</summary>
    public int Investigators => Math.Min(user.GetResourceAmount(INVESTIGATORS), MAX_INVESTIGATORS);
    public bool HasMaxInvestigators => Investigators >= MAX_INVESTIGATORS;
    public int BusyInvestigators => _investigations.Values.Count(static investigation => investigation.InProgress);
    public bool AreFreeInvestigators => BusyInvestigators < Investigators;

    public void Initialize()
    {
        foreach (var row in data.investigations.Values)
        {
            var cases = data.treatments.Values.FirstOrDefault(kind => row.statisticId == $"{kind.id}_PROFITS_EXTRA");
            _investigations[row.id] = new InvestigationController(row, cases?.baseReward ?? 0);
        }
        _subscription = user.SubscribeLocal(INVESTIGATORS, _ => _listener.OnInvestigatorsAmountChanged());
    }

    public void Dispose()
    {
        if (_subscription is not null) user.UnSubscribeLocal(_subscription);
        _subscription = null;
        _investigations.Clear();
    }

    /// <summary>
    /// A step ends one level of each at most, however long it is. Each has its own turn: a month away must not be lost for all
    /// because one of them fails at its end.
    /// </summary>
    public void Tick(float deltaTime)
    {
        for (var index = 0; index < _investigations.Count; index++)
        {
            var investigation = _investigations.GetAt(index).Value;
            try { Advance(investigation, deltaTime); }
            catch (Exception exception) { world.Log.ErrorOnce(exception, $"The end of {investigation.Id}"); }
        }
    }

    /// <summary>Takes time off the wait: as it passes, or what a video gives.</summary>
    public void Advance(InvestigationController investigation, float seconds)
    {
        if (!investigation.InProgress) return;
        investigation.UnlockTimeLeft -= seconds;
        if (investigation.UnlockTimeLeft <= 0) FinishInvestigation(investigation);
    }

    public InvestigationController? Find(string id) => _investigations.GetValueOrDefault(id);

    /// <summary>Some ask in each frame, so what the table lacks is told once.</summary>
    public bool IsInvestigationUnlocked(string id, int level)
    {
        if (Find(id) is { } investigation) return investigation.Level >= level;
        if (_missing.Add(id)) world.Log.Error($"Could not find investigation {id}");
        return false;
    }

    /// <summary>The reputation is enough for some of it. What is known to its end counts by its last level.</summary>
    public bool IsAnyInvestigationAvailable() => _investigations.Values.Any(IsReputationReached);

    public bool IsReputationReached(string id) => Find(id) is { } investigation && IsReputationReached(investigation);

    public bool IsReputationReached(InvestigationController investigation) =>
        reputation.GetReputationLevel().level >= investigation.RequiredReputation - 1;

    /// <summary>What can't be begun at this reputation is left out, unless something of it is known.</summary>
    public bool IsShown(InvestigationController investigation) => investigation.IsUnlocked || investigation.InProgress
        || IsReputationReached(investigation) && AreZonesBuilt(investigation);

    /// <summary>What the next reputation will add to all that is shown.</summary>
    public IReadOnlyList<InvestigationController> FindComing()
    {
        var hidden = _investigations.Values.Where(investigation => !IsShown(investigation) && AreZonesBuilt(investigation)).ToList();
        var next = hidden.Select(investigation => investigation.RequiredReputation).DefaultIfEmpty().Min();
        return hidden.FindAll(investigation => investigation.RequiredReputation == next);
    }

    /// <summary>For good, or until the reputation grows.</summary>
    public bool IsAtMaxCurrentLevel(InvestigationController investigation) =>
        investigation.IsAtMaxLevel || !IsReputationReached(investigation);

    public bool IsParentUnlocked(InvestigationController investigation) =>
        investigation.row.parentId == "" || IsInvestigationUnlocked(investigation.row.parentId, investigation.row.parentLevel);

    public bool AreZonesBuilt(InvestigationController investigation) =>
        Array.TrueForAll(investigation.row.zonesRequired, id => zones.Find(id)?.IsBuilt == true);

    public double GetUnlockCost(InvestigationController investigation) =>
        investigation.UnlockCost * (1 - multipliers.GetInvestigationDiscountBonus());

    /// <summary>The vault could hold the price.</summary>
    public bool IsVaultCapacityEnough(InvestigationController investigation) =>
        GetUnlockCost(investigation) <= currencies.MoneyController.Capacity;

    public bool CanBeInvestigated(InvestigationController investigation) => !investigation.InProgress
        && !IsAtMaxCurrentLevel(investigation) && IsParentUnlocked(investigation) && AreZonesBuilt(investigation)
        && IsVaultCapacityEnough(investigation)
        && currencies.MoneyController.CanAffordCurrencyPrice(GetUnlockCost(investigation));

    /// <summary>Something else has to be done first: other research, or a larger vault.</summary>
    public bool IsBlocked(InvestigationController investigation) => !investigation.IsAtMaxLevel
        && !(IsParentUnlocked(investigation) && AreZonesBuilt(investigation) && IsVaultCapacityEnough(investigation));

    /// <summary>From 0 to 1 while it is under way.</summary>
    public float GetProgress(InvestigationController investigation) => investigation.InProgress && investigation.UnlockTime > 0
        ? 1 - investigation.UnlockTimeLeft / investigation.UnlockTime : 1;

    public bool StartInvestigation(InvestigationController investigation)
    {
        if (!CanBeInvestigated(investigation)
            || !currencies.MoneyController.SpendAmount(GetUnlockCost(investigation))) return false;
        investigation.StartTimestamp = (int)time.Time;
        investigation.UnlockTimeLeft = investigation.UnlockTime;
        investigation.InProgress = true;
        _listener.OnInvestigationStarted();
        return true;
    }

    /// <summary>Whoever comes too late, since the time has run out meanwhile, adds no second level.</summary>
    public void FinishInvestigation(InvestigationController investigation)
    {
        if (!investigation.InProgress) return;
        investigation.InProgress = false;
        investigation.Level++;
        ApplyBonus(investigation);
        _listener.OnInvestigationFinished(investigation);
        world.Log.Tell(InvestigationFinished, listener => listener(investigation.Id), investigation.Id);
    }

    public InvestigationSystemPersistentModel GeneratePersistentData() =>
        new() { investigations = [.. _investigations.Values.Select(investigation => investigation.GeneratePersistentData())] };

    public void LoadPersistentData(InvestigationSystemPersistentModel root)
    {
        foreach (var record in root.investigations)
            if (Find(record.id) is { } investigation) investigation.LoadPersistentData(record);
            else world.Log.Warning($"Nobody researches {record.id} any more");
    }

    /// <summary>Once all else has given its bonuses.</summary>
    public void LoadAllBonuses()
    {
        foreach (var investigation in _investigations.Values)
            if (investigation.IsUnlocked) ApplyBonus(investigation);
    }

    private void ApplyBonus(InvestigationController investigation) => bonuses.UpdateBonus(
        investigation, investigation.row.statisticId, investigation.row.statisticValue * investigation.Level);
}
