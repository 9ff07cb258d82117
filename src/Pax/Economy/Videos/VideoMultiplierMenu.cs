using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Offers films after which cases pay more for a while, and shows how long that still lasts.</summary>
public sealed class VideoMultiplierMenu : PaxMenu
{
    private const int NothingShown = -1;

    private Label _description = null!;
    private ProgressBar _timeBar = null!;
    private VideoButton _filmButton = null!;
    private OfflineOfferWidget _helperOffer = null!;
    private int _secondsShown = NothingShown;

    [Inject] private readonly IVideoProfitsService _profits = null!;
    [Inject] private readonly IVideoService _videos = null!;
    [Inject] private readonly IManagerMultipliersService _helpers = null!;
    [Inject] private readonly UIManagersAdapter _managers = null!;
    [Inject] private readonly IAnalyticsProvider _analytics = null!;

    public override HeaderTabs Tabs => HeaderTabs.All;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "UI_MULTIPLIER_TITLE", "income",
        ui.Panel(_description = ui.Label("Description", TextStyle.Message), _timeBar = ui.Progress("BoostTime", "gold")),
        _filmButton = ui.Video("MultiplierVideoButton", "X2", OnVideoWatched),
        _helperOffer = ui.Part<OfflineOfferWidget>(offer => offer.HelperType = ManagersService.PROFITS_TYPE));

    public override void Refresh()
    {
        _helperOffer.Refresh();

        // A helper for profits takes the place of films.
        var percentOfHelpers = _helpers.GetTotalProfitsPercent();
        _filmButton.Say(_videos.HasNoAds ? "UI_FREE" : "UI_MULTIPLIER_WATCH");
        _filmButton.Object.ActiveSelf = percentOfHelpers == 0;
        _timeBar.Object.ActiveSelf = percentOfHelpers == 0;
        if (percentOfHelpers > 0) _description.Text = _managers.DescribeHired(ManagersService.PROFITS_TYPE);
        _secondsShown = NothingShown;
        ShowTime();
    }

    protected override void PreShow() => Refresh();
    protected override void TickInternal(float deltaTime) => ShowTime();

    private void ShowTime()
    {
        var seconds = (int)MathF.Ceiling(_profits.RemainingTime);
        var limit = (int)VideoProfitsService.VIDEO_PROFITS_LIMIT_TIME;
        if (seconds == _secondsShown) return;
        _secondsShown = seconds;
        _timeBar.Value = (float)seconds / limit;
        _timeBar.Label.Text = $"{FormatTime(seconds)} / {FormatTime(limit)}";
        if (_filmButton.Object.ActiveSelf) ShowFilmOfferOrFullTime(secondsToLimit: limit - seconds);
    }

    /// <summary>
    /// Says what the next film would add: ten minutes, or the rest of the hour. No film is offered if it would take longer than the time that it
    /// adds.
    /// </summary>
    private void ShowFilmOfferOrFullTime(int secondsToLimit)
    {
        var isFull = secondsToLimit <= FilmScreen.Seconds;
        // Only 0 also disables the button for a player who needs no films.
        _filmButton.EnableOnlyIfVideoIsShorterThan(secondsOfWaitLeft: isFull ? 0 : secondsToLimit);
        _description.Text = string.Format(
            World.Texts.Get(isFull ? "UI_MULTIPLIER_FULL" : GetKeyForTenMinutesOrRest(secondsToLimit)),
            _profits.GetProfitsBonusPercent(), FormatTime(secondsToLimit));
    }

    private string GetKeyForTenMinutesOrRest(int secondsToLimit)
    {
        var isLastFilm = secondsToLimit < VideoProfitsService.VIDEO_PROFITS_TIME_PER_VIDEO;
        return _videos.KeyOf(isLastFilm ? "UI_MULTIPLIER_FILLS" : "UI_TEMPORAL_MULTIPLIER_DESC");
    }

    private string FormatTime(int seconds) => seconds.ToShortReadableTime(World.Texts, 2, TIME_UNIT.SECOND, TIME_UNIT.DAY);

    private void OnVideoWatched()
    {
        _profits.OnProfitVideoWatched();
        _analytics.SendEvent(new ShowAdEvent(
            _videos.HasNoAds ? ShowAdEvent.eShowAdWatch.NO_ADS : ShowAdEvent.eShowAdWatch.VIDEO,
            ShowAdEvent.eShowAdOrigin.INCOME_BOSTER));
    }
}

public sealed class VideoMultiplierMenuController(IVideoProfitsService profits, IManagerMultipliersService helpers)
    : MenuController<VideoMultiplierMenu>
{
    /// <summary>Bonus of helpers on profits, in percent. Without such a helper, the bonus that a film brings, even if no film was watched.</summary>
    public int Percent
    {
        get
        {
            var percentOfHelpers = helpers.GetTotalProfitsPercent();
            return percentOfHelpers > 0 ? percentOfHelpers : profits.GetProfitsBonusPercent();
        }
    }

    /// <summary>Seconds until the bonus of films ends. 0 for a player with a helper for profits, since films have no effect then.</summary>
    public float SecondsLeft => helpers.GetTotalProfitsMultiplier() > 0 ? 0 : profits.RemainingTime;
}
