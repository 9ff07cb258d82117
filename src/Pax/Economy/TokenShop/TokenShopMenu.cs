using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Shows the player's reputation, and the upgrades that he can buy with rosettes.</summary>
public sealed class TokenShopMenu : PaxMenu
{
    private Label _level = null!, _empty = null!, _sourcesOfRosettes = null!;
    private ProgressBar _stars = null!;
    private ScrollView _list = null!;
    private Repeated<TokenShopElement> _elements = null!;

    [Inject] private readonly IReputationSystem _reputation = null!;
    [Inject] private readonly ReputationUpgradesService _upgrades = null!;

    public override HeaderTabs Tabs => HeaderTabs.All;
    public override void OnCurrencyRefresh() => Refresh();

    public override void Refresh()
    {
        var reputation = _reputation.GetReputationLevel();
        _level.Text = string.Format(World.Texts.Get("UI_IMPROVEMENT_REPUTATION_REQ_SHORT"), reputation.visualLevel);
        _stars.Value = reputation.normalizedProgress;
        var isHighestLevel = reputation.localTargetProgressAmount == 0;
        _stars.Label.Text = isHighestLevel ? World.Texts.Get("UI_MAX")
            : $"<sprite name=star> {reputation.localProgressAmount}/{reputation.localTargetProgressAmount}";
        var offered = _upgrades.ReputationUpgrades.Where(upgrade => !_upgrades.IsBlocked(upgrade)).ToList();
        _empty.Object.ActiveSelf = offered.Count == 0;
        var isAnythingLeft = offered.Exists(static upgrade => !upgrade.IsAtMaxLevel);
        _sourcesOfRosettes.Object.ActiveSelf = isAnythingLeft && !offered.Exists(_upgrades.CanLevelUp);
        _elements.Show(offered, (element, upgrade) => element.SetData(upgrade));
    }

    protected override void Compose(Layout ui)
    {
        var popup = ui.Popup(PopupPlace.Middle, "UI_TOKEN_SHOP_TITLE", "token",
            ui.FolderPaws(), ui.Panel(ui.Row(ui.Portrait("portrait_poppy", Rarity.Rare), ui.Column(
                _level = ui.Label("Reputation", TextStyle.RowTitle), _stars = ui.Progress("Stars", "gold"),
                _sourcesOfRosettes = ui.Text("UI_TOKEN_SHOP_SOURCES", TextStyle.Second)).Gap(4).Share())),
            _empty = ui.Text("UI_TOKEN_SHOP_EMPTY", TextStyle.Message),
            _list = ui.List("Upgrades"));
        popup.CountersHeight = Theme.TwoLinesOfCounters;
        _elements = new(_list.Content!, TokenShopElement.Make);
    }

    protected override void PreShow()
    {
        Refresh();
        _list.Position = System.Numerics.Vector2.One;
    }

    protected override void PostHide()
    {
        _upgrades.SaveUpgradesData();
        _uiSystem.Header.Refresh(); // Poppy's portrait has a badge if there are new upgrades.
    }
}

public sealed class TokenShopMenuController(World world) : MenuController<TokenShopMenu>
{
    /// <summary>Notes that the player has found this menu, so that the guide to it doesn't start.</summary>
    protected override void PostShow() => world.Preferences.Set(TutorialTokensConditional.PreferenceId, 1);
}

/// <summary>Row of one upgrade: its bonus now and at the next level, and the price.</summary>
public sealed class TokenShopElement : Component
{
    private ReputationUpgradeController _upgrade = null!;
    private Picture _icon = null!;
    private Label _title = null!, _description = null!, _complete = null!;
    private BuyButton _buyButton = null!;
    private Badge _newBadge = null!;

    [Inject] private readonly ReputationUpgradesService _upgrades = null!;
    [Inject] private readonly IReputationSystem _reputation = null!;
    [Inject] private readonly IAnalyticsProvider _analytics = null!;

    internal static TokenShopElement Make(Layout ui, int index)
    {
        TokenShopElement element = null!;
        var title = ui.Label("Title", TextStyle.RowTitle);
        var description = ui.Label("Description", TextStyle.Second);
        var tile = ui.Tile("");
        var complete = ui.Text("UI_MAX", TextStyle.Condition);
        var mark = ui.Badge();
        Layout.Put(tile, mark.At(System.Numerics.Vector2.UnitY, Points.Middle, 6, -4));
        var buy = ui.Buy($"TokenShopBuyButton_{index}", () => element.Buy(), eCurrencyType.TOKENS);
        return element = ui.Item(tile, title, description, ui.Column(complete, buy).Gap(0)).Object.Add<TokenShopElement>(made =>
        {
            made._icon = tile.Object.Children[0].Get<Picture>()!;
            made._title = title;
            made._description = description;
            made._complete = complete;
            made._buyButton = buy;
            made._newBadge = mark;
        });
    }

    internal void SetData(ReputationUpgradeController upgrade)
    {
        _upgrade = upgrade;
        var row = upgrade.row;
        _icon.Image = row.iconName;
        _newBadge.Text = _upgrades.IsNewUpgrade(upgrade) ? "!" : "";
        _title.Text = $"{World.Texts.Get(row.name, "REPUTATION")}  {upgrade.Level}/{row.maxLevel}";
        _description.Text = string.Format(World.Texts.Get(row.description, "REPUTATION"), GrowingValue.Write(
            upgrade.Level, upgrade.IsAtMaxLevel, upgrade.GetFormattedValueForLevel));
        _complete.Object.ActiveSelf = upgrade.IsAtMaxLevel;
        _buyButton.Object.ActiveSelf = !upgrade.IsAtMaxLevel;
        _buyButton.SetPrice(upgrade.Cost);
    }

    private void Buy()
    {
        var cost = _upgrade.Cost;
        var id = _upgrade.row.id;
        if (!_upgrades.TryLevelUp(_upgrade)) return;
        _buyButton.IgnorePresses(); // The next level has another price.
        _icon.Object.Beat(1.5f, 2 * Theme.BadgeSeconds);
        _analytics.SendEvent(new SpendTokensEvent(
            SpendTokensEvent.eSpendTokensCategory.PASSIVE_ABILITIES, id, _reputation.GetReputationLevel().visualLevel, cost));
        _analytics.SendEvent(new ResourceEvent(
            ResourceEvent.EType.Substraction, "Reputation", id, cost, CurrencyService.TOKEN_CURRENCY));
    }
}

/// <summary>Writes the value of an upgrade or of research, which grows with its level.</summary>
public static class GrowingValue
{
    /// <summary>Text with the value of this level and, in green, that of the next one, as "10% → 15%". At level 0, only the next one.</summary>
    /// <param name="isComplete">Whether there is no next level.</param>
    public static string Write(int level, bool isComplete, Func<int, string> valueOf)
    {
        if (level == 0) return $"{Theme.Good.Tag}{valueOf(1)}</color>";
        if (isComplete) return valueOf(level);
        return $"{valueOf(level)} → {Theme.Good.Tag}{valueOf(level + 1)}</color>";
    }
}
