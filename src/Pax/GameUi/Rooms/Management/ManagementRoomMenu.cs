using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A menu with two tabs: the vault, and the totals of what the practice has earned.</summary>
public sealed class ManagementRoomMenu : PaxMenu
{
    private static readonly string[] s_titles = ["UI_MANAGEMENT_VAULT_TAB", "UI_MANAGEMENT_STATISTICS_TAB"];

    private TabSubMenusController _tabsController = null!;
    private VaultSubMenu _vaultSubMenu = null!;

    public void SetZone(BaseRoomController vault)
    {
        _vaultSubMenu.Zone = vault;
        _tabsController.Refresh();
    }

    public void OpenTab(int tabIndex)
    {
        _tabsController.SetCurrentSubMenu(tabIndex);
        Popup!.Title.Text = World.Texts.Get(s_titles[tabIndex]);
    }

    public override void Refresh() => _tabsController.Refresh();
    public override void OnCurrencyRefresh() => Refresh();

    protected override void InitializeInternal() => OpenTab(0);

    protected override void Compose(Layout ui)
    {
        ui.Popup(PopupPlace.Middle, "", "piggy", _tabsController = ui.Pages(
            (ui.Tab("VaultTab", s_titles[0]), _vaultSubMenu = ui.Page<VaultSubMenu>()),
            (ui.Tab("StatisticsTab", s_titles[1]), ui.Page<StatisticsSubMenu>())));
        _tabsController.OnSubMenuSelectedEvent = tab => Popup!.Title.AnimateHeaderTitle(World.Texts.Get(s_titles[tab]));
    }
}

public sealed class ManagementRoomMenuController : MenuController<ManagementRoomMenu>
{
    public void ShowMenu(BaseRoomController vault)
    {
        menu.OpenTab(0);
        menu.SetZone(vault);
        ShowMenu();
    }
}

/// <summary>The tab that shows the vault's capacity and its next level.</summary>
public sealed class VaultSubMenu : SubMenu
{
    private Label _description = null!;
    private RoomInfoWidgetSimplified _roomInfoWidget = null!;
    private RoomStatsInfoDisplayer _capacity = null!;

    [Inject] private readonly UIZonesAdapter _zones = null!;

    public BaseRoomController? Zone { get; set; }

    public override void Refresh()
    {
        if (Zone is null) return;
        _description.Text = _zones.GetZoneDescription(Zone);
        _roomInfoWidget.SetData(Zone);
        _capacity.SetData(Zone, selectedFurniture: "");
    }

    protected override void Compose(Layout ui)
    {
        _description = ui.Label("Description", TextStyle.Message);
        _capacity = ui.Part<RoomStatsInfoDisplayer>();
        _roomInfoWidget = ui.Part<RoomInfoWidgetSimplified>(info => info.OnZoneLevelUp = Refresh);
    }
}

/// <summary>The tab that shows all coins, rosettes and stars that the practice has earned so far.</summary>
public sealed class StatisticsSubMenu : SubMenu
{
    private Label _coins = null!, _rosettes = null!, _stars = null!;

    [Inject] private readonly ICurrencyService _currencyService = null!;
    [Inject] private readonly IPrestigeService _prestigeService = null!;

    public override void Refresh()
    {
        _coins.Text = $"<sprite name=money> {_currencyService.MoneyController.GetLifeTimeAmount().ToMoney(World.Texts)}";
        _rosettes.Text = $"<sprite name=token> {_currencyService.TokensController.GetLifeTimeAmount().ToDotSeparated("N0")}";
        _stars.Text = $"<sprite name=star> {_prestigeService.CurrentPrestige}";
    }

    protected override void Compose(Layout ui)
    {
        Figure("UI_EARNED_COINS", out _coins);
        Figure("UI_EARNED_ROSETTES", out _rosettes);
        Figure("UI_EARNED_STARS", out _stars);

        void Figure(string key, out Label figure) =>
            ui.Row(ui.Text(key, TextStyle.Body).Share(), figure = ui.Label("Figure", TextStyle.RowTitle));
    }
}
