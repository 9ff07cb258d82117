using Pax.Engine;
using Torvane.Online;
using Torvane.UI;
using static Torvane.Pax.Game.ShowAdEvent;

namespace Torvane.Pax.GameUi;

/// <summary>Two ways to shorten a wait: a video takes some time off it, gems end it now.</summary>
public sealed class OroVideosGemsButton : Component
{
    private string _videosId = "";
    private int _maxProgressTime;
    private (int Left, bool AreFree)? _videosShown;

    [Inject] private readonly IProgressTimeReducerSystem _reducer = null!;
    [Inject] private readonly IVideoService _videos = null!;
    [Inject] private readonly IAnalyticsProvider _analytics = null!;
    [Inject] private readonly GameSystem _gameSystem = null!;

    public ReduceTimeVideoButton Video { get; set; } = null!;
    public BuyButton Finish { get; set; } = null!;
    public Label VideosLeft { get; set; } = null!;

    /// <summary>With the seconds that are saved.</summary>
    public Action<int>? onVideoWatched;

    /// <param name="videosId">Names the wait: each has its own number of videos.</param>
    /// <param name="maxProgressTime">How long all of it takes, in seconds.</param>
    public void SetData(string videosId, int maxProgressTime, string context)
    {
        _videosId = videosId;
        _maxProgressTime = maxProgressTime;
        _videosShown = null;
        Video.SetData(videosId, maxProgressTime, context);
    }

    public void Show(int remainingTime, int finishPrice)
    {
        Video.RefreshReduceTime(remainingTime);
        Finish.SetPrice(finishPrice);
        var left = _reducer.GetRemainingAds(_videosId, _maxProgressTime);
        if (_videosShown == (left, _videos.HasNoAds)) return;
        _videosShown = (left, _videos.HasNoAds);
        VideosLeft.Localize(_videos.KeyOf("UI_ADS"), "", Math.Max(0, left), _reducer.GetAdsLimit(_maxProgressTime));
    }

    internal void OnVideoWatched()
    {
        if (OriginOf(Video.Context) is { } origin)
            _analytics.SendEvent(new ShowAdEvent(_videos.HasNoAds ? eShowAdWatch.NO_ADS : eShowAdWatch.VIDEO, origin));
        _reducer.StartCooldown(_videosId, _maxProgressTime);
        onVideoWatched?.Invoke(Video.PromisedTime);
        _gameSystem.SaveGame();
    }

    /// <summary>Videos for other waits aren't told.</summary>
    private static eShowAdOrigin? OriginOf(string context) => context switch
    {
        "BuildAccelerate" => eShowAdOrigin.TIME_BUILDING,
        "InvestigationAccelerate" => eShowAdOrigin.TIME_RESEARCH,
        "foodShelterAccelerate" => eShowAdOrigin.TIME_SHELTER_FOOD,
        "bathShelterAccelerate" => eShowAdOrigin.TIME_SHELTER_BATH,
        "toysShelterAccelerate" => eShowAdOrigin.TIME_SHELTER_TOYS,
        _ => null,
    };
}
