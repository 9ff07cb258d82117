using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Films that make the practice earn more for a while.</summary>
public sealed class VideoMultiplierMenu : PaxMenu
{
    private Label _description = null!;
    private ProgressBar _time = null!;
    private VideoButton _film = null!;
    private OfflineOfferWidget _offer = null!;
    private int _secondsShown = -1;

    [Inject] private readonly IVideoProfitsService _profits = null!;
    [Inject] private readonly IVideoService _videos = null!;
    [Inject] private readonly IManagerMultipliersService _helpers = null!;
    [Inject] private readonly UIManagersAdapter _managers = null!;
    [Inject] private readonly IAnalyticsProvider _analytics = null!;

    public override HeaderTabs Tabs => HeaderTabs.All;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "UI_MULTIPLIER_TITLE", "income",
        ui.Panel(_description = ui.Label("Description", TextStyle.Message), _time = ui.Progress("BoostTime", "gold")),
        _film = ui.Video("MultiplierVideoButton", "X2", OnVideoWatched),
        _offer = ui.Part<OfflineOfferWidget>(offer => offer.Type = ManagersService.PROFITS_TYPE));

    public override void Refresh()
    {
        _offer.Refresh();

        // Whoever has a helper for profits gets nothing from films.
        var percent = _helpers.GetTotalProfitsPercent();
        _film.Say(_videos.HasNoAds ? "UI_FREE" : "UI_MULTIPLIER_WATCH");
        _time.Object.ActiveSelf = _film.Object.ActiveSelf = percent == 0;
        if (percent > 0) _description.Text = _managers.DescribeHired(ManagersService.PROFITS_TYPE);
        _secondsShown = -1;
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
        _time.Value = (float)seconds / limit;
        _time.Label.Text = $"{Write(seconds)} / {Write(limit)}";
        if (_film.Object.ActiveSelf) ShowWhatFilmAdds(limit - seconds);
    }

    /// <summary>Ten minutes, or what is missing to the hour: nothing, if that is no more than the film itself takes.</summary>
    private void ShowWhatFilmAdds(int missing)
    {
        var isFull = missing <= FilmScreen.Seconds;
        _film.RemainingTime = isFull ? 0 : missing;
        _description.Text = string.Format(
            World.Texts.Get(isFull ? "UI_MULTIPLIER_FULL" : _videos.KeyOf(
                missing < VideoProfitsService.VIDEO_PROFITS_TIME_PER_VIDEO ? "UI_MULTIPLIER_FILLS" : "UI_TEMPORAL_MULTIPLIER_DESC")),
            _profits.GetProfitsBonusPercent(), Write(missing));
    }

    private string Write(int seconds) => seconds.ToShortReadableTime(World.Texts, 2, TIME_UNIT.SECOND, TIME_UNIT.DAY);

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
    /// <summary>What helpers give, or else what a film would.</summary>
    public int Percent => helpers.GetTotalProfitsPercent() is > 0 and var percent ? percent : profits.GetProfitsBonusPercent();

    /// <summary>None for whoever has a helper for profits: the boost of his films does nothing.</summary>
    public float SecondsLeft => helpers.GetTotalProfitsMultiplier() > 0 ? 0 : profits.RemainingTime;
}
