using Pax.Engine;
using Torvane.Core;

namespace Torvane.Online;

/// <summary>Whoever has videos to show.</summary>
public interface IVideoAdProvider
{
    string Name { get; }
    bool IsVideoAvailable { get; }

    /// <summary>Tells once how it ended: true when it was seen to its end. False when it doesn't take the request.</summary>
    bool ShowVideo(Action<bool> onEnd);
}

/// <summary>Videos that are watched for a reward: one at a time, and so many a day. Each request gets one answer.</summary>
public sealed class VideoAdSystem(
    World world, IGameStaticModel gameStaticModel, ServerTimeController serverTime, IAnalyticsProvider analyticsProvider)
{
    private const string KEY_WATCHED_VIDEOS = "VideoAdSystem_watchedVideos";
    private const string KEY_LAST_WATCHED_VIDEOS_RESET_DATE = "VideoAdSystem_lastWatchedVideosResetDate";
    private const int SecondsOfDay = 86400;

    private bool _showingVideo;

    [Inject(Optional = true)] private readonly IVideoAdProvider? _provider = null;

    private bool AreEnabled => gameStaticModel.GetConfiguration()?.video_ads_enabled == true;
    private bool HasDayLeft => WatchedVideos < (gameStaticModel.GetConfiguration()?.max_daily_video_ads ?? 0);

    /// <summary>A new day of the server begins at none.</summary>
    public int WatchedVideos
    {
        get
        {
            var preferences = world.Preferences;
            if (preferences.GetInt(KEY_LAST_WATCHED_VIDEOS_RESET_DATE) / SecondsOfDay == serverTime.Time / SecondsOfDay)
                return preferences.GetInt(KEY_WATCHED_VIDEOS);
            preferences.Set(KEY_LAST_WATCHED_VIDEOS_RESET_DATE, serverTime.Time);
            preferences.Set(KEY_WATCHED_VIDEOS, 0);
            return 0;
        }
    }

    public bool IsVideoAvailable => AreEnabled && !_showingVideo && HasDayLeft && _provider?.IsVideoAvailable == true;

    /// <param name="context">What it is watched for, as reports name it.</param>
    /// <param name="onVideoShown">Whether it was seen to its end.</param>
    public void ShowVideo(string context, Action<bool> onVideoShown)
    {
        if (AreEnabled && !HasDayLeft) Tell(VIDEO_AD_EVENT_ACTION.MaxVideos);
        if (!IsVideoAvailable)
        {
            onVideoShown(false);
            return;
        }
        var isAnswered = false;
        _showingVideo = true;
        try
        {
            if (!_provider!.ShowVideo(End)) End(false);
        }
        catch (Exception exception)
        {
            world.Log.Error(exception, $"A video of {_provider!.Name}");
            End(false);
        }

        void End(bool wasSeen)
        {
            if (isAnswered) return;
            (isAnswered, _showingVideo) = (true, false);
            if (wasSeen) world.Preferences.Set(KEY_WATCHED_VIDEOS, WatchedVideos + 1);
            Tell(wasSeen ? VIDEO_AD_EVENT_ACTION.Saw : VIDEO_AD_EVENT_ACTION.Cancelled);
            onVideoShown(wasSeen);
        }

        void Tell(VIDEO_AD_EVENT_ACTION action) =>
            analyticsProvider.SendEvent(new VideoAdEvent(action, context, _provider?.Name ?? ""));
    }
}
