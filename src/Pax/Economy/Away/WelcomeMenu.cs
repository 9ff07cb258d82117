using System.Numerics;
using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>What the practice earned while the player was away; a video doubles it. Closing it pays.</summary>
public sealed class WelcomeMenu : PaxMenu, IFrame
{
    private Label _description = null!, _incomeAmount = null!, _outOfLimit = null!;
    private ProgressBar _vault = null!;
    private VideoButton _videoButton = null!;
    private OfflineOfferWidget _offer = null!;
    private double _income;

    [Inject] private readonly WelcomeMenuController _controller = null!;
    [Inject] private readonly CurrencyService _currencies = null!;
    [Inject] private readonly IManagerService _managers = null!;
    [Inject] private readonly IVideoService _videos = null!;
    [Inject] private readonly GameSystem _game = null!;
    [Inject] private readonly NextSteps _steps = null!;

    /// <summary>The teams of builders come only when play begins.</summary>
    public override HeaderTabs Tabs => HeaderTabs.Purse;
    public override bool HasMoreToGive => _videoButton is { VideoWatched: false, Object.ActiveSelf: true };
    protected override bool ShouldShowMainMenuOnHide => false;

    /// <summary>What closing it pays: no more than fits into the vault.</summary>
    public double IncomeAmount => _currencies.MoneyController.FindRoomFor(_videoButton.VideoWatched ? 2 * _income : _income);

    public void SetData(AwaySimulationResult result)
    {
        _income = Math.Floor(result.MoneyBalance);
        _videoButton.VideoWatched = false;
        Refresh();
    }

    public override void OnCloseButtonClicked()
    {
        _controller.OnContinueButtonClicked();
        base.OnCloseButtonClicked();
    }

    /// <summary>Until play begins nobody else reads the key.</summary>
    public void OnFrame(float seconds)
    {
        if (!_game.IsPlaying && World.Input.WasPressed(Key.Escape) && HasFocus && !IsTransitioning && IsOnTop) OnAndroidBackButtonClicked();
    }

    /// <summary>No film runs over it, and no question of the program is open.</summary>
    private bool IsOnTop => closeButton!.Object.Area is { } button
        && World.Pointer.ElementsAt(button.ToScreen(button.Rect.Center)) is [var top, ..] && top.GetAbove<Menu>() == this;

    public override void Refresh()
    {
        var money = _currencies.MoneyController;
        var (soon, capacity) = (money.GetAmount() + IncomeAmount, money.Capacity);
        _description.Localize(_income > 0 ? "UI_WELCOME_DESC" : "UI_WELCOME_NOTHING");
        _incomeAmount.Object.ActiveSelf = _income > 0;
        _incomeAmount.Text = $"<sprite name=money> {GrowBy(IncomeAmount).ToMoney(World.Texts)}";
        _outOfLimit.Object.ActiveSelf = capacity > 0 && soon >= capacity;
        _outOfLimit.Localize(_steps.CanFurnishVault ? "UI_WELCOME_FULL_GROWS" : "UI_WELCOME_FULL");
        // Tomorrow is too late.
        var more = GrowBy(money.FindRoomFor(2 * _income)) - GrowBy(IncomeAmount);
        _videoButton.Object.ActiveSelf = _videoButton.VideoWatched || !_videos.IsOverForToday && more > 0;
        if (!_videoButton.VideoWatched) _videoButton.Say("UI_WELCOME_MORE", more.ToMoney(World.Texts));
        // With these coins in it: else a vault that has no more room would look empty.
        _vault.Value = capacity > 0 ? (float)(soon / capacity) : 0;
        _offer.Refresh();
        _vault.Label.Text = $"{Math.Floor(soon).ToMoney(World.Texts)} / {capacity.ToMoney(World.Texts)}";

        // As the purse shows it: fractions of a coin that lie there already may make a whole one.
        double GrowBy(double coins) => Math.Floor(money.GetAmount() + coins) - Math.Floor(money.GetAmount());
    }

    protected override void Compose(Layout ui)
    {
        ui.Popup(PopupPlace.Question, "UI_WELCOME_TITLE", "moon",
            ui.Panel(
                _description = ui.Label("Description", TextStyle.Message), _incomeAmount = ui.Label("Income", TextStyle.Number),
                _vault = ui.Progress("VaultBar", "gold"),
                _outOfLimit = ui.Text("UI_WELCOME_FULL", TextStyle.Second with { Align = TextAlign.Center })),
            _offer = ui.Part<OfflineOfferWidget>(offer => offer.Type = ManagersService.CAPACITY_TYPE),
            ui.Cards(
                _videoButton = ui.Video("WelcomeVideoButton", "Welcome", OnVideoWatched),
                closeButton = ui.Button("WelcomeMenuClose", "UI_WELCOME_TAKE", () => { }, Tone.Green)));
        _videoButton.HasVideoWatchedState = true;
    }

    /// <summary>Somebody hired from here makes room for more coins at once.</summary>
    protected override void InitializeInternal()
    {
        base.InitializeInternal();
        _managers.ManagersChanged += Refresh;
    }

    protected override void DisposeInternal()
    {
        _managers.ManagersChanged -= Refresh;
        base.DisposeInternal();
    }

    private void OnVideoWatched()
    {
        _controller.OnVideoWatched();
        Refresh();
    }
}

public sealed class WelcomeMenuController(
    IResourcesEffectsService effects, ISoundService sounds, IAnalyticsProvider analytics, IVideoService videos)
    : MenuController<WelcomeMenu>
{
    private Action? _onClosed;
    private bool _isPaid;

    public void Show(AwaySimulationResult result, Action onClosed)
    {
        (_onClosed, _isPaid) = (onClosed, false);
        menu.SetData(result);
        ShowMenu();
    }

    internal void OnVideoWatched()
    {
        effects.ShowCurrencyExplosion(eResourceType.MONEY);
        analytics.SendEvent(new ShowAdEvent(
            videos.HasNoAds ? ShowAdEvent.eShowAdWatch.NO_ADS : ShowAdEvent.eShowAdWatch.VIDEO,
            ShowAdEvent.eShowAdOrigin.WELCOME));
        sounds.PlaySound(Sounds.MoneyExplosion);
    }

    /// <summary>However often it is pressed while the menu goes, it pays once.</summary>
    internal void OnContinueButtonClicked()
    {
        if (_isPaid) return;
        _isPaid = true;
        effects.AddCurrencyAnimatedFromUiPoint(eResourceType.MONEY, menu.IncomeAmount, Vector2.Zero);
        sounds.PlaySound(Sounds.MoneyExplosion);
    }

    protected override void InitializeInternal() => menu.onHide += OnHidden;
    protected override void DisposeInternal() => menu.onHide -= OnHidden;

    private void OnHidden(Menu _) => _onClosed?.Invoke();
}
