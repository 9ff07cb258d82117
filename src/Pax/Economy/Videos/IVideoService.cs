namespace Torvane.Pax.Economy;

/// <summary>The game's one port for videos that are watched for a reward.</summary>
public interface IVideoService
{
    int TotalVideosWatched { get; }
    bool HasVideo { get; }

    /// <summary>All of today are watched: the next ones come tomorrow.</summary>
    bool IsOverForToday { get; }

    /// <summary>The player has bought himself free: every video counts as watched at once.</summary>
    bool HasNoAds { get; }

    /// <summary>The key of a text about films, in a form that doesn't tell the player to watch one if he needn't.</summary>
    string KeyOf(string text) => HasNoAds ? $"{text}_FREE" : text;

    /// <summary>Whether buying that is offered to him by now.</summary>
    bool HasNoAdsVisible { get; }

    /// <summary>The listener gets exactly one answer.</summary>
    void WatchVideo(string context, IVideoEventsListener listener);
}

public interface IVideoEventsListener
{
    void OnVideoFinished();
    void OnVideoCanceled();
}

/// <summary>How much time a video takes off a wait, and how often.</summary>
public interface IProgressTimeReducerSystem
{
    int GetReductionTime(int timeRemaining);
    int GetRemainingCooldown(string progressId);

    /// <summary>How many videos there are for a wait of that length, and how many of them are left.</summary>
    int GetAdsLimit(int maxProgressTime);
    int GetRemainingAds(string progressId, int maxProgressTime);

    /// <summary>Gives a new wait all its videos, also if an earlier one had the same id.</summary>
    void Renew(string progressId);

    /// <summary>A video has taken some time off that wait.</summary>
    void StartCooldown(string progressId, int maxProgressTime);
}
