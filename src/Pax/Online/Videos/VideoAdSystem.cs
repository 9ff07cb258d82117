using Pax.Engine;
using Torvane.Core;
using Torvane.Messaging;
using Torvane.Pax.Utils;

namespace Torvane.Online;

// What the bus hears of a video, whoever shows it.
public readonly record struct StartedVideo(string type) : IMessageBusEvent;
public readonly record struct ClosedVideo(string type) : IMessageBusEvent;
public readonly record struct RewardedVideo : IMessageBusEvent;
public readonly record struct FailedVideo : IMessageBusEvent;

/// <summary>Whoever has videos to show.</summary>
public interface IVideoAdProvider
{
    string Name { get; }
    bool IsVideoAvailable { get; }

    /// <summary>Gets the next one ready, and tells whether there is one.</summary>
    void PreloadVideo(Action<bool> onReceived) => onReceived(IsVideoAvailable);

    /// <summary>Tells once how it ended: true when it was seen to its end. False when it doesn't take the request.</summary>
    bool ShowVideo(Action<bool> onEnd);
}

/// <summary>
/// Videos that are watched for a reward: one at a time, and so many a day. The configuration says who is asked first, and each
/// request gets one answer.
/// </summary>
public sealed class VideoAdSystem(
    World world, IGameStaticModel gameStaticModel, ServerTimeController serverTime, IAnalyticsProvider analyticsProvider,
    IMessageBus messageBus)
{
    private const string KEY_WATCHED_VIDEOS = "VideoAdSystem_watchedVideos";
    private const string KEY_LAST_WATCHED_VIDEOS_RESET_DATE = "VideoAdSystem_lastWatchedVideosResetDate";
    private const string Type = "Rewarded Video";

    private IVideoAdProvider[]? _providers;
    private bool _showingVideo;

    [Inject] private readonly IEnumerable<IVideoAdProvider> _adProviders = null!;

    private ConfigurationStaticModel? Configuration => gameStaticModel.GetConfiguration();
    private bool AreEnabled => Configuration?.video_ads_enabled == true;
    public bool HasDayLeft => WatchedVideos < (Configuration?.max_daily_video_ads ?? 0);

    /// <summary>Those that the configuration names, in its order. If it names none of them, all are asked.</summary>
    private IVideoAdProvider[] Providers => _providers ??= Sort([.. _adProviders], Configuration?.video_ad_providers_order ?? []);

    /// <summary>How many were watched today, by the server's clock.</summary>
    public int WatchedVideos
    {
        get
        {
            var preferences = world.Preferences;
            var lastDay = TimeUtils.ConvertToDayTimestamp(preferences.GetInt(KEY_LAST_WATCHED_VIDEOS_RESET_DATE));
            if (lastDay == TimeUtils.ConvertToDayTimestamp(serverTime.Time))
                return preferences.GetInt(KEY_WATCHED_VIDEOS);
            preferences.Set(KEY_LAST_WATCHED_VIDEOS_RESET_DATE, serverTime.Time);
            preferences.Set(KEY_WATCHED_VIDEOS, 0);
            return 0;
        }
    }

    /// <summary>Buttons ask in each frame.</summary>
    public bool IsVideoAvailable
    {
        get
        {
            if (!AreEnabled || _showingVideo || !HasDayLeft) return false;
            foreach (var provider in Providers)
                if (provider.IsVideoAvailable) return true;
            return false;
        }
    }

    /// <summary>Has the providers get one ready. It answers with the first that has one, or once nobody has.</summary>
    public void PreloadVideo(Action<bool>? onVideoReceived = null)
    {
        if (!AreEnabled || !HasDayLeft || Providers.Length == 0)
        {
            if (!AreEnabled) world.Log.Info("#Video# Canceling video preload. Video Ads are disabled in the config file.");
            else if (!HasDayLeft) world.Log.Info("#Video# Unable to preload videos. Max videos reached.");
            onVideoReceived?.Invoke(false);
            return;
        }
        var open = Providers.Length;
        var isAnswered = false;
        foreach (var provider in Providers)
        {
            var hasReplied = false;
            Guard(provider, () => provider.PreloadVideo(Reply), () => Reply(false));

            void Reply(bool hasVideo)
            {
                if (hasReplied) return;
                hasReplied = true;
                open = open - 1;
                if (hasVideo) analyticsProvider.SendEvent(new DesignEvent("Received", Categories: ["Videos", provider.Name, Type]));
                if (isAnswered || !hasVideo && open > 0) return;
                isAnswered = true;
                Report(hasVideo ? VIDEO_AD_EVENT_ACTION.Available : VIDEO_AD_EVENT_ACTION.NoVideos, "", hasVideo ? provider.Name : "");
                onVideoReceived?.Invoke(hasVideo);
            }
        }
    }

    /// <param name="context">What it is watched for, as reports name it.</param>
    /// <param name="onVideoShown">Whether it was seen to its end.</param>
    public void ShowVideo(string context, Action<bool> onVideoShown)
    {
        if (AreEnabled && !HasDayLeft) Report(VIDEO_AD_EVENT_ACTION.MaxVideos, context, "");
        if (!IsVideoAvailable)
        {
            if (!AreEnabled) world.Log.Info("#Video# Canceling visualization. Video Ads are disabled in the config file.");
            else if (_showingVideo) world.Log.Info("#Video# Canceling visualization. Already showing a video.");
            onVideoShown(false);
            return;
        }
        _showingVideo = true;
        foreach (var provider in Providers)
            if (provider.IsVideoAvailable && TryShow(provider, context, onVideoShown)) return;
        _showingVideo = false;
        onVideoShown(false);
    }

    /// <summary>Whether everybody who shows videos is ready, for developers.</summary>
    public void PerformIntegrationTest()
    {
        foreach (var provider in _adProviders)
        {
            var place = Array.IndexOf(Providers, provider);
            world.Log.Info($"#Video# {provider.Name}: {(place < 0 ? "not in the order" : $"asked as number {place + 1}")}, "
                + $"{(provider.IsVideoAvailable ? "has" : "lacks")} a video; {WatchedVideos} watched today");
        }
    }

    /// <summary>False when it shows none, whatever the reason: then the next one is asked.</summary>
    private bool TryShow(IVideoAdProvider provider, string context, Action<bool> onVideoShown)
    {
        var isTaken = false;
        var hasStarted = false;
        var hasEnded = false;
        Guard(provider, () => isTaken = provider.ShowVideo(End));
        if (isTaken) Start();
        if (hasStarted) return true;
        messageBus.Notify(new FailedVideo());
        Note(provider, "VideoNotLoaded", "Failed");
        return false;

        // A short one may end before its provider has said that it takes the request.
        void Start()
        {
            if (hasStarted) return;
            hasStarted = true;
            messageBus.Notify(new StartedVideo(Type));
            Note(provider, "Opened");
        }

        void End(bool wasSeen)
        {
            if (hasEnded) return;
            Start();
            hasEnded = true;
            _showingVideo = false;
            if (wasSeen)
            {
                world.Preferences.Set(KEY_WATCHED_VIDEOS, WatchedVideos + 1);
                messageBus.Notify(new RewardedVideo());
                Note(provider, "Rewarded");
            }
            messageBus.Notify(new ClosedVideo(Type));
            Note(provider, "Closed");
            Report(wasSeen ? VIDEO_AD_EVENT_ACTION.Saw : VIDEO_AD_EVENT_ACTION.Cancelled, context, provider.Name);
            PreloadVideo();
            onVideoShown(wasSeen);
        }
    }

    private void Guard(IVideoAdProvider provider, Action ask, Action? onFailure = null)
    {
        try { ask(); }
        catch (Exception exception)
        {
            world.Log.Error(exception, $"A video of {provider.Name}");
            onFailure?.Invoke();
        }
    }

    private void Note(IVideoAdProvider provider, string what, params string[] more) =>
        analyticsProvider.SendEvent(new DesignEvent(what, Categories: ["Video", provider.Name, Type, .. more]));

    private void Report(VIDEO_AD_EVENT_ACTION action, string context, string provider) =>
        analyticsProvider.SendEvent(new VideoAdEvent(action, context, provider));

    private static IVideoAdProvider[] Sort(IVideoAdProvider[] all, List<string> order)
    {
        var byName = all.ToLookup(provider => provider.Name, StringComparer.OrdinalIgnoreCase);
        IVideoAdProvider[] named = [.. order.SelectMany(name => byName[name]).Distinct()];
        return named.Length > 0 ? named : all;
    }
}

/// <summary>Complete once it is known whether there is a video to watch. Developers are told who has one.</summary>
public sealed class TaskPreloadVideoAd : Core.Task
{
    [Inject] private readonly VideoAdSystem _videos = null!;

    protected override void DoStart()
    {
        if (World.App.IsDevelopment) _videos.PerformIntegrationTest();
        _videos.PreloadVideo(_ => Complete());
    }
}
