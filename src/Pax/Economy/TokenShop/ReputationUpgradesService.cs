using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Pax.Economy;

/// <summary>An upgrade for the whole practice that the player buys with rosettes, level by level.</summary>
public sealed class ReputationUpgradeController(ReputationUpgradeStaticModel row)
{
    public readonly ReputationUpgradeStaticModel row = row;

    /// <summary>Number of levels that the player has bought. May exceed the maximum, if that was higher when the game was saved.</summary>
    public int Level { get; internal set; }
    public bool IsAtMaxLevel => Level >= row.maxLevel;

    /// <summary>Price of the next level in rosettes.</summary>
    public int Cost => GetRosettesForNextLevel(Level);

    /// <summary>Price in rosettes of the step from this level to the next one.</summary>
    public int GetRosettesForNextLevel(int level)
    {
        var hasPriceList = row.forcedCost is not [0];
        if (!hasPriceList) return (int)(row.costBase * (double)MathF.Pow(1 + row.costFactor, level));
        return row.forcedCost[Math.Clamp(level, 0, row.forcedCost.Length - 1)]; // The last price holds for all further levels.
    }

    /// <summary>The bonus at this level as text, in the format that the table gives.</summary>
    public string GetFormattedValueForLevel(int level) =>
        (row.statisticValue * Math.Clamp(level, 0, row.maxLevel)).ToDotSeparated(row.valueFormat);
}

/// <summary>Sells upgrades for rosettes and applies their bonuses. Each upgrade requires a certain reputation.</summary>
public sealed class ReputationUpgradesService(
    PaxGameStaticModel data, IReputationSystem reputation, CurrencyService currencies, BonusesSystem bonuses,
    PaxBonusesService multipliers, PaxStatisticsService statistics, DeckSystem decks, IZonesSystem zones, GameSystem game,
    World world)
{
    private readonly List<ReputationUpgradeController> _upgrades = [];

    [Inject] private readonly IGameplayEventsListener _events = null!;

    public IReadOnlyList<ReputationUpgradeController> ReputationUpgrades => _upgrades;
    public bool AreComplete => _upgrades.TrueForAll(static upgrade => upgrade.IsAtMaxLevel);

    public void Initialize() =>
        _upgrades.AddRange(data.reputationUpgrades.Values.Select(row => new ReputationUpgradeController(row)));
    public void Dispose() => _upgrades.Clear();

    /// <summary>Whether the player's reputation is too low for this upgrade.</summary>
    public bool IsBlocked(ReputationUpgradeController upgrade) => reputation.GetReputationLevel().visualLevel < upgrade.row.rank;

    /// <summary>
    /// Whether the upgrade can be bought now, but couldn't when the player last closed the menu of upgrades. Always false for upgrades that
    /// are offered from the start of the game.
    /// </summary>
    public bool IsNewUpgrade(ReputationUpgradeController upgrade) =>
        upgrade.row.rank > 1 && CanLevelUp(upgrade) && world.Preferences.GetInt(upgrade.row.id) != 1;

    public bool AreThereNewUpgrades() => _upgrades.Exists(IsNewUpgrade);

    /// <summary>Remembers on this computer which upgrades can be bought now, so that they are no longer marked as new.</summary>
    public void SaveUpgradesData()
    {
        foreach (var upgrade in _upgrades) world.Preferences.Set(upgrade.row.id, CanLevelUp(upgrade) ? 1 : 0);
    }

    public bool CanLevelUp(ReputationUpgradeController upgrade) =>
        !IsBlocked(upgrade) && !upgrade.IsAtMaxLevel && currencies.TokensController.GetAmount() >= upgrade.Cost;

    /// <summary>Buys the next level, applies its bonus and saves the game. False if it isn't for sale or the player lacks rosettes.</summary>
    public bool TryLevelUp(ReputationUpgradeController upgrade)
    {
        if (IsBlocked(upgrade) || upgrade.IsAtMaxLevel) return false;
        if (!currencies.TokensController.SpendAmount(upgrade.Cost)) return false;
        upgrade.Level++;
        ApplyBonus(upgrade);
        statistics.OnReputationUpgrade(upgrade.row.id, upgrade.Level);
        if (upgrade.row.statisticId == nameof(eBonusType.RARE_TAGS)) ApplyChanceOfRareTags(); // Only then, since it shuffles the deck anew.
        UpdateSpeedOfCouriers();
        _events.OnReputationUpgradeToggled(upgrade.row.id, isOn: true);
        game.SaveGame();
        return true;
    }

    private void UpdateSpeedOfCouriers()
    {
        foreach (var zone in zones.All<PaxZoneController>()) zone.RefreshAfterImprovementUpgrade();
    }

    public ReputationUpgradesPersistentModel GeneratePersistentModel() => new()
    {
        activeUpgrades = _upgrades.Where(upgrade => upgrade.Level > 0)
            .ToDictionary(upgrade => upgrade.row.id, upgrade => upgrade.Level),
    };

    public void LoadPersistentModel(ReputationUpgradesPersistentModel record)
    {
        foreach (var upgrade in _upgrades)
        {
            upgrade.Level = record.activeUpgrades.GetValueOrDefault(upgrade.row.id);
            ApplyBonus(upgrade);
        }
        ApplyChanceOfRareTags();
    }

    private void ApplyBonus(ReputationUpgradeController upgrade) =>
        bonuses.UpdateBonus(upgrade, upgrade.row.statisticId, upgrade.row.statisticValue * upgrade.Level);

    private void ApplyChanceOfRareTags() => decks.PrepareRareTags(multipliers.GetRareTagsChanceBonus());
}

/// <summary>The upgrades in the save: levels by id.</summary>
public sealed class ReputationUpgradesPersistentModel { public Dictionary<string, int> activeUpgrades = []; }
