using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// The buttons over the city that open everything else. It stands outside the stack of menus, and hides while one is open.
/// </summary>
public sealed partial class PaxMainMenu : PaxMenu, ILateFrame
{
    private const int RescuesBeforeReview = 3;
    private const float SecondsBeforeReview = 1, BarFadeSeconds = 0.15f;

    /// <summary>So much the open one stands out above the bar.</summary>
    private const float RaisedButton = 20;

    /// <summary>So far the name of a column's last button hangs below it.</summary>
    private const float LastName = 12;

    /// <summary>Coins land many times a second, and badges ask the whole practice what they could buy.</summary>
    private const double SecondsAfterCoin = 0.5;

    private readonly List<ButtonBase> _buttons = [];
    private List<Alert> _alerts = [];
    private double _refreshAt = double.PositiveInfinity;
    private float? _secondsToReview;

    [Inject] private readonly GameSystem _gameSystem = null!;
    [Inject] private readonly ITutorialsSystem _tutorialsSystem = null!;
    [Inject] private readonly UIButtonVisibilityService _visibilityService = null!;
    [Inject] private readonly IReviewService _reviewService = null!;
    [Inject] private readonly StatisticsSystem _statistics = null!;
    [Inject] private readonly Services _services = null!;
    [Inject] private readonly ZoneSigns _signs = null!;
    [Inject] private readonly ISoundService _sounds = null!;
    [Inject] private readonly NotificationsService _notifications = null!;

    /// <summary>All its buttons have been looked at.</summary>
    public event Action? Refreshed;

    public override HeaderTabs Tabs => HeaderTabs.All;
    protected override bool PlaySound => false;

    /// <summary>Something that a button tells has changed. All are looked at once, at the end of the frame.</summary>
    public override void Refresh() => _refreshAt = World.Clock.Time;

    public override void OnCurrencyRefresh() => _refreshAt = Math.Min(_refreshAt, World.Clock.Time + SecondsAfterCoin);

    /// <summary>Shows the counters once the player has something to win or to spend, also while a menu is open.</summary>
    internal void ShowHeader() => _uiSystem.Header.Object.ActiveSelf = _visibilityService.IsHeaderEnabled;

    /// <summary>The panel of the button "More" is open. It hangs where banners come.</summary>
    public bool IsMoreOpen => _display.IsShown;

    /// <summary>The bar at the foot, with all on it.</summary>
    public void ShowBottomContent() => FadeBar(1);
    public void HideBottomContent() => FadeBar(0);

    private void FadeBar(float alpha)
    {
        var bar = _bar.Object.Need<Group>();
        World.Tweens.Kill(bar);
        bar.CatchesPointer = alpha > 0;
        bar.FadeTo(alpha, BarFadeSeconds);
    }

    protected override void InitializeInternal()
    {
        _signs.Crowd.Covers.AddRange(
        [
            new(() => _bar.Object.Area) { Above = RaisedButton }, new(() => _frame.Left.Object.Area) { Below = LastName },
            new(() => _frame.Right.Object.Area) { Below = LastName }, new(() => _frame.Corner.Object.Area),
            new(() => _more.Object.Area) { Below = LastName },
        ]);
        var parts = _services.Resolve<IEnumerable<HudAlertPart>>().ToList();
        _alerts = parts.ConvertAll(part => new Alert(BadgeOf(part.Button), part.Calculator));
        var behindMore = parts.Where(part => _side.Object.FindBelow(part.Button) is not null).Select(part => part.Calculator);
        _alerts.Add(new ButtonAlert(BadgeOf(_more.Name), new HomeButtonAlertCalculator([.. behindMore])));

        Badge BadgeOf(string button) => Object.FindBelow(button)?.GetBelow<Badge>(inactive: true)
            ?? throw new InvalidOperationException($"There is no {button} to put a badge on: PaxMainMenu.Layout.cs draws them");
    }

    public void OnLateFrame(float seconds)
    {
        if (World.Clock.Time < _refreshAt || !IsVisible && !IsTransitioning) return;
        _refreshAt = double.PositiveInfinity;
        ShowHeader();
        foreach (var button in _buttons) Refresh(button);
        _bar.Object.ActiveSelf = _bar.Object.GetAllBelow<ButtonBase>(inactive: true).Any(static button => button.Object.ActiveSelf);
        _more.Object.ActiveSelf =
            _side.Object.Children.Any(child => child.ActiveSelf) && _visibilityService.IsEnabled(_more.Name);
        foreach (var alert in _alerts) alert.Refresh();
        World.Log.Tell(Refreshed, static listener => listener(), "New buttons");
    }

    private void Refresh(ButtonBase button)
    {
        var isThere = _visibilityService.IsEnabled(button.Name) && _uiSystem.IsThere(button.Name);
        if (button is not HudButton { Name: "VipButton" } gift) button.Object.ActiveSelf = isThere;
        else if (gift.Spring(isThere)) _sounds.PlaySound(PaxSounds.VIP_ALERT);
        if (button is not HudButton hud) return;
        hud.IsOn = _uiSystem.IsOn(button.Name);
        foreach (var part in _uiSystem.PartsOf(button.Name))
            if (part.Figure is { } figure) hud.Figure = figure();
    }

    protected override void TickInternal(float deltaTime)
    {
        foreach (var button in _buttons)
            if (button is HudButton { Object.ActiveSelf: true } hud) ShowTimeLeft(hud);
        AskForReview(deltaTime);
    }

    private void ShowTimeLeft(HudButton button)
    {
        foreach (var part in _uiSystem.PartsOf(button.Name))
            if (part.SecondsLeft is { } secondsLeft) button.ShowTimeLeft(secondsLeft());
    }

    protected override void PreShow()
    {
        Refresh();
        _gameSystem.SaveGame();
    }

    protected override void PostShow()
    {
        if (_reviewService.ShouldShowReview && !_tutorialsSystem.IsAnyTutorialRunning
            && _statistics.GetInt(PaxStatisticsService.TotalRescuedPets) > RescuesBeforeReview)
            _secondsToReview = SecondsBeforeReview;
    }

    /// <summary>
    /// Once the player has only looked at his city for a moment: nobody leads him, he presses nothing, and no banner is there or waits. Else
    /// the thanks for his stars would come after all of those.
    /// </summary>
    private void AskForReview(float seconds)
    {
        if (_secondsToReview is null) return;
        var isBusy = World.Input.IsDown || _notifications.SecondsOfSilence == 0 || _uiSystem.IsMenuOpen;
        var isLed = _tutorialsSystem.IsAnyTutorialRunning || _uiSystem.InputModule.isFilterEnabled;
        if (isBusy || isLed) _secondsToReview = SecondsBeforeReview;
        else if ((_secondsToReview -= seconds) <= 0)
        {
            _secondsToReview = null;
            _reviewService.RequestReview();
        }
    }

    protected override void PostHide() => _display.SetShownState(false);
}
