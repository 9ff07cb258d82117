using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>
/// A button over the city that opens the season's menu. It slides in while a season runs or has prizes to claim. Its owner must call
/// <see cref="Initialize"/>, and <see cref="Tick"/> in every frame.
/// </summary>
public sealed class ActiveSeasonWidget : Component
{
    private const float SlideSeconds = 0.3f, FillSeconds = 0.4f, Width = 166, Height = 86;

    private HudButton _button = null!;
    private ProgressBar _progress = null!;
    private Label _claim = null!;
    private Picture _shine = null!;
    private bool _isVisible, _isTransitioning;
    private int? _secondsShown;

    [Inject] private readonly SeasonUIAdapter _season = null!;

    public void Initialize()
    {
        _isVisible = false;
        _isTransitioning = false;
        MoveTo(-Width);
        Object.ActiveSelf = false;
        Refresh();
    }

    public void Dispose() => World.Tweens.Kill(this);

    public void Refresh()
    {
        if (_season.GetCurrentSeason() is not { } season) return;
        var hasPrizes = season.HasPendingPrizesToCollect;
        _button.Icon.Image = _season.GetSeasonMainMenuIcon();
        _shine.Object.ActiveSelf = hasPrizes;
        _claim.Object.ActiveSelf = hasPrizes;
        _progress.Object.ActiveSelf = !hasPrizes;
        if (!hasPrizes && _progress.Value != _season.GetNextPrizeProgress())
        {
            World.Tweens.Kill(_progress.Bar);
            _progress.Bar.FillTo(_season.GetNextPrizeProgress(), FillSeconds);
        }
    }

    public void Tick()
    {
        var isNeeded = _season.GetCurrentSeason() is { HasStarted: true } season
            && (!season.Model.Completed || season.HasPendingPrizesToCollect);
        if (isNeeded != _isVisible && !_isTransitioning) Slide(isNeeded);
        if (isNeeded) WriteTimeLeft(_season.GetSeasonRemainingTime());
    }

    /// <param name="secondsLeft">0 if the season is over, and only its prizes are left to claim.</param>
    private void WriteTimeLeft(int secondsLeft)
    {
        if (secondsLeft == _secondsShown) return;
        _secondsShown = secondsLeft;
        _button.TimeLeft = secondsLeft == 0 ? "" : secondsLeft.ToShortReadableTime(World.Texts, 3, TIME_UNIT.SECOND, TIME_UNIT.DAY);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        Object.Need<Area>().SizeDelta = new(Width, Height);
        _shine = ui.Icon("glow", 96).At(Points.Left, Points.Left, 8, 0);
        _button = ui.Hud("ActiveSeasonButton", "", "", _season.ShowSpecialCaseMenu).At(Points.Left, Points.Left, 24, 0);
        _progress = ui.Progress("SeasonProgress", "gold").Size(72, 18).At(Points.Left, Points.Left, 88, 0);
        _claim = ui.Text("UI_CLAIM_QUEST", TextStyle.OverWorld).Size(74, 20).At(Points.Left, Points.Left, 88, 0);
    }

    private void MoveTo(float x) => Object.Area!.AnchoredPosition = Object.Area.AnchoredPosition with { X = x };

    private void Slide(bool isIn)
    {
        _isTransitioning = true;
        Object.ActiveSelf = true;
        if (isIn) Refresh();
        World.Tweens.Kill(this);
        World.Tweens.To(this, () => Object.Area!.AnchoredPosition.X, MoveTo, isIn ? 0 : -Width, SlideSeconds)
            .Ease(isIn ? Ease.BackOut : Ease.BackIn).OnComplete(() =>
            {
                _isVisible = isIn;
                _isTransitioning = false;
                Object.ActiveSelf = isIn;
            });
    }
}

/// <summary>A button over the city that opens the season's offers. Visible while the player can buy all three of them.</summary>
public sealed class SeasonPassOfferButtonWidget : Component
{
    private HudButton _button = null!;
    private Label _title = null!;
    private int? _secondsShown;

    [Inject] private readonly SeasonUIAdapter _season = null!;

    public void Refresh()
    {
        // If both are on sale, so is the pack with both.
        Object.ActiveSelf = _season.IsShopSeasonPremiumAvailable() && _season.IsShopSeasonManagerAvailable();
        if (!Object.ActiveSelf || _season.GetSeasonPremiumPassOfferContent() is not { } pass) return;
        _button.Icon.Image = _season.GetSeasonOfferButtonSprite(pass);
        _title.Text = _season.GetSeasonOfferButtonTitle();
    }

    public void Tick()
    {
        if (!Object.ActiveSelf) return;
        var secondsLeft = _season.GetSeasonRemainingTime();
        if (secondsLeft == _secondsShown) return;
        _secondsShown = secondsLeft;
        _button.TimeLeft = secondsLeft.ToShortReadableTime(World.Texts, 2, TIME_UNIT.SECOND, TIME_UNIT.DAY);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        Object.Need<Area>().SizeDelta = new(84, 90);
        _button = ui.Hud("SeasonOfferButton", "", "", _season.ShowSeasonOfferMenu).At(Points.Middle, Points.Middle);
        _title = ui.Label("Title", TextStyle.OverWorld).Size(100, 18).At(Points.Foot, Points.Foot);
    }
}
