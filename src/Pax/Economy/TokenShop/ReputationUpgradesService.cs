using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Pax.Economy;

/// <summary>Something for the whole practice that rosettes buy, level by level.</summary>
public sealed class ReputationUpgradeController(ReputationUpgradeStaticModel row)
{
    public readonly ReputationUpgradeStaticModel row = row;

    /// <summary>A saved level may lie above today's maximum.</summary>
    public int Level { get; internal set; }
    public bool IsAtMaxLevel => Level >= row.maxLevel;

    /// <summary>In rosettes, for the next level.</summary>
    public int Cost => GetCost(Level);

    /// <summary>Beyond the end of a list of prices its last one stays.</summary>
    public int GetCost(int level) => row.forcedCost is [0] ? (int)(row.costBase * (double)MathF.Pow(1 + row.costFactor, level))
        : row.forcedCost[Math.Clamp(level, 0, row.forcedCost.Length - 1)];

    public string GetFormattedValueForLevel(int level) =>
        (row.statisticValue * Math.Clamp(level, 0, row.maxLevel)).ToDotSeparated(row.valueFormat);
}

/// <summary>What rosettes buy. Each thing is offered from a certain reputation on.</summary>
public sealed class ReputationUpgradesService(
    PaxGameStaticModel data, IReputationSystem reputation, CurrencyService currencies, BonusesSystem bonuses,
    PaxBonusesService multipliers, PaxStatisticsService statistics, DeckSystem decks, IZonesSystem zones, GameSystem game,
    World world)
{
    private readonly List<ReputationUpgradeController> _upgrades = [];

    [Inject] private readonly IGameplayEventsListener _events = null!;

    /// <summary>In the order of the table.</summary>
    public IReadOnlyList<ReputationUpgradeController> ReputationUpgrades => _upgrades;

    /// <summary>Nothing of it is left to buy, at any reputation.</summary>
    public bool AreComplete => _upgrades.TrueForAll(static upgrade => upgrade.IsAtMaxLevel);

    public void Initialize() =>
        _upgrades.AddRange(data.reputationUpgrades.Values.Select(row => new ReputationUpgradeController(row)));
    public void Dispose() => _upgrades.Clear();

    public bool IsBlocked(ReputationUpgradeController upgrade) => reputation.GetReputationLevel().visualLevel < upgrade.row.rank;

    /// <summary>
    /// It can be bought, which it could not be when the player last looked. What was there from the start is no news.
    /// </summary>
    public bool IsNewUpgrade(ReputationUpgradeController upgrade) =>
        upgrade.row.rank > 1 && CanLevelUp(upgrade) && world.Preferences.GetInt(upgrade.row.id) != 1;

    public bool AreThereNewUpgrades() => _upgrades.Exists(IsNewUpgrade);

    /// <summary>The player has seen all that can be bought now. It is remembered on this machine, under the ids.</summary>
    public void SaveUpgradesData()
    {
        foreach (var upgrade in _upgrades) world.Preferences.Set(upgrade.row.id, CanLevelUp(upgrade) ? 1 : 0);
    }

    public bool CanLevelUp(ReputationUpgradeController upgrade) =>
        !IsBlocked(upgrade) && !upgrade.IsAtMaxLevel && currencies.TokensController.GetAmount() >= upgrade.Cost;

    /// <summary>One save, once all is paid and done.</summary>
    public bool TryLevelUp(ReputationUpgradeController upgrade)
    {
        if (IsBlocked(upgrade) || upgrade.IsAtMaxLevel || !currencies.TokensController.SpendAmount(upgrade.Cost)) return false;
        upgrade.Level++;
        ApplyBonus(upgrade);
        statistics.OnReputationUpgrade(upgrade.row.id, upgrade.Level);
        if (upgrade.row.statisticId == nameof(eBonusType.RARE_TAGS)) PrepareRareTags();
        foreach (var zone in zones.All<PaxZoneController>()) zone.RefreshAfterImprovementUpgrade();
        _events.OnReputationUpgradeToggled(upgrade.row.id, isOn: true);
        game.SaveGame();
        return true;
    }

    public ReputationUpgradesPersistentModel GeneratePersistentModel() => new()
    {
        activeUpgrades = _upgrades.Where(upgrade => upgrade.Level > 0)
            .ToDictionary(upgrade => upgrade.row.id, upgrade => upgrade.Level),
    };

    /// <summary>The pile of tags that was saved comes back later; it is shuffled anew from the cards that count now.</summary>
    public void LoadPersistentModel(ReputationUpgradesPersistentModel record)
    {
        foreach (var upgrade in _upgrades)
        {
            upgrade.Level = record.activeUpgrades.GetValueOrDefault(upgrade.row.id);
            ApplyBonus(upgrade);
        }
        PrepareRareTags();
    }

    private void ApplyBonus(ReputationUpgradeController upgrade) =>
        bonuses.UpdateBonus(upgrade, upgrade.row.statisticId, upgrade.row.statisticValue * upgrade.Level);

    private void PrepareRareTags() => decks.PrepareRareTags(multipliers.GetRareTagsChanceBonus());
}

/// <summary>What rosettes have bought, as it is saved: levels by id.</summary>
public sealed class ReputationUpgradesPersistentModel { public Dictionary<string, int> activeUpgrades = []; }
