using Pax.Engine;
using Torvane.Online;
using Torvane.UI;
using static Torvane.Pax.Game.ShowAdEvent;

namespace Torvane.Pax.GameUi;

/// <summary>A pair of buttons that shorten a wait: a video takes some time off, gems end the wait at once.</summary>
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

    /// <summary>Called after a video with the number of seconds that it takes off the wait.</summary>
    public Action<int>? onVideoWatched;

    /// <summary>Chooses the wait that the buttons shorten.</summary>
    /// <param name="videosId">Id of the wait. Videos are counted separately for each id.</param>
    /// <param name="maxProgressTime">Length of the whole wait in seconds.</param>
    /// <param name="context">What the video is watched for, as analytics names it.</param>
    public void SetData(string videosId, int maxProgressTime, string context)
    {
        _videosId = videosId;
        _maxProgressTime = maxProgressTime;
        _videosShown = null;
        Video.SetData(videosId, maxProgressTime, context);
    }

    /// <summary>Updates both buttons. Call it whenever the remaining time of the wait has changed.</summary>
    /// <param name="remainingTime">Seconds until the wait ends.</param>
    /// <param name="finishPrice">Gems for ending the wait now.</param>
    public void Show(int remainingTime, int finishPrice)
    {
        Video.RefreshReduceTime(remainingTime);
        Finish.SetPrice(finishPrice);
        var videosLeft = _reducer.GetRemainingAds(_videosId, _maxProgressTime);
        if (_videosShown == (videosLeft, _videos.HasNoAds)) return;
        _videosShown = (videosLeft, _videos.HasNoAds);
        VideosLeft.Localize(_videos.KeyOf("UI_ADS"), "", Math.Max(0, videosLeft), _reducer.GetAdsLimit(_maxProgressTime));
    }

    internal void OnVideoWatched()
    {
        if (OriginOf(Video.Context) is { } origin)
            _analytics.SendEvent(new ShowAdEvent(_videos.HasNoAds ? eShowAdWatch.NO_ADS : eShowAdWatch.VIDEO, origin));
        _reducer.StartCooldown(_videosId, _maxProgressTime);
        onVideoWatched?.Invoke(Video.PromisedSeconds);
        _gameSystem.SaveGame(); // Otherwise the wait could be as long as before the video after a crash.
    }

    /// <summary>The name of the wait in analytics, or null if its videos aren't reported.</summary>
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
