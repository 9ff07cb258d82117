using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Audio;
using Torvane.Online;

namespace Torvane.Pax.Economy;

/// <summary>Shows videos for a reward, and counts those that were seen to their end. The game is silent meanwhile.</summary>
public sealed class VideoService(
    VideoAdSystem videos, World world, IMusicService music, ISoundService sounds, PaxGameStaticModel data,
    IManagerService managers) : IVideoService
{
    private const string KEY_TOTAL_VIDEOS_WATCHED = "TOTAL_VIDEOS_WATCHED";

    public int TotalVideosWatched => world.Preferences.GetInt(KEY_TOTAL_VIDEOS_WATCHED);
    public bool HasVideo => videos.IsVideoAvailable;
    public bool IsOverForToday => !HasNoAds && !videos.HasDayLeft;
    public bool HasNoAds => managers.HasManager(ManagersService.NO_ADS_MANAGER);
    public bool HasNoAdsVisible => !HasNoAds && TotalVideosWatched >= ((data.GetConfiguration() as PaxConfigurationStaticModel)?.no_ads_visible ?? 0);

    public void WatchVideo(string context, IVideoEventsListener listener)
    {
        if (HasNoAds)
        {
            listener.OnVideoFinished();
            return;
        }
        if (!HasVideo)
        {
            videos.ShowVideo(context, _ => listener.OnVideoCanceled());
            return;
        }
        // Not muted, for that is remembered: a game that ends here would stay silent.
        music.IsSilenced = sounds.IsSilenced = true;
        videos.ShowVideo(context, wasSeen =>
        {
            music.IsSilenced = sounds.IsSilenced = false;
            if (wasSeen) world.Preferences.Set(KEY_TOTAL_VIDEOS_WATCHED, TotalVideosWatched + 1);
            if (wasSeen) listener.OnVideoFinished();
            else listener.OnVideoCanceled();
        });
    }
}
